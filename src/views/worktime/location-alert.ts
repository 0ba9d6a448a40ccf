import { html } from 'lit-html';
import { markup, withBreaks } from '../../lib/markup';
import { LocalizedStrings } from '../../nls/localized-strings';
import { reportButton, reportDialog } from '../../services/app-action-log';
import { VarnBaseDialog } from '../../services/dialog';
import type { LocationFailure } from './punch-location';

export function locationFailureTexts(failure: LocationFailure) {
  const texts = LocalizedStrings.MobileClient_Views;
  return {
    LocationEnabled: {
      header: texts.LocationServiceNotEnable_HeaderText,
      message: texts.LocationServiceNotEnable_Alert,
      pastTense: texts.LocationServiceNotEnable_PastTense,
    },
    LocationAuthorized: {
      header: texts.LocationServicePermission_HeaderText,
      message: texts.LocationServicePermission_Alert,
      pastTense: texts.LocationServicePermission_PastTense,
    },
    CurrentPosition: {
      header: texts.DeviceCouldNotGetLocation_HeaderText,
      message: texts.DeviceCouldNotGetLocation_Alert,
      pastTense: texts.DeviceCouldNotGetLocation_PastTense,
    },
  }[failure];
}

/** Tells why a punch has no position, and ends with "Retry" or "Ignore". */
export class LocationAlertDialog extends VarnBaseDialog {
  readonly id = 'pupLocationAlert';

  constructor(private readonly options: { mode: LocationFailure }) {
    super();
    reportDialog('LocationAlertDialog');
  }

  render() {
    const { header, message } = locationFailureTexts(this.options.mode);
    const { Ignore, Retry } = LocalizedStrings.MobileClient_Literals;
    this.draw(html`
      <h1 tabindex="-1">${header}</h1>
      <div class="message" tabindex="0">${markup(withBreaks(message))}</div>
      <div class="buttons side-by-side">
        <button @click=${() => this.answer('Ignore')}>${Ignore}</button>
        <button class="main" @click=${() => this.answer('Retry')}>${Retry}</button>
      </div>`);
  }

  private answer(answer: 'Ignore' | 'Retry') {
    reportButton('LocationAlert', `${answer} Location Service`);
    this.dialogResult = answer;
    this.close();
  }
}
