import { html, nothing } from 'lit-html';
import { sameKey } from '../../lib/address';
import { AppModel } from '../../models/app';
import type { SJAModel } from '../../models/assignment';
import { UserModel } from '../../models/user';
import { LocalizedStrings } from '../../nls/localized-strings';
import { reportButton } from '../../services/app-action-log';
import { icon } from '../common/icon';
import { GeolocationDatacollectionView } from './geolocation-data-collection';
import { type LocationIcon, locationIcon, locationIconOf } from './location-icon';
import type { StoreLocation } from './punch-recording';
import { PunchesDialog } from './punches-dialog';

interface PunchedWork {
  readonly model: SJAModel;
  readonly StoreInfo?: StoreLocation;
  render(): void;
}

/** The worst news first. */
const COMPLIANCE: LocationIcon[] = ['punchwithalert', 'punchwithoutlocation', 'punchwithwarning', 'punchwithlocation'];

function complianceIcon({ model }: PunchedWork) {
  const icons = model.get('Punches').models.map(punch => locationIconOf(punch.get('Location')?.attributes));
  return locationIcon(COMPLIANCE.find(name => icons.includes(name)));
}

/** Each user's own choice, so not while another employee's calendar is on. */
function isOptInOffered() {
  const employee = UserModel.get('Employee');
  const calendarEmployee = AppModel.get('calendarEmployeeNo');
  return (
    employee.GeoLocCollectionAllowed() &&
    employee.GeoLocCollectionCanOptIn() &&
    !employee.get('GeoLocOptInDateTime') &&
    (!calendarEmployee || sameKey(calendarEmployee, employee.id))
  );
}

function showPunches({ model, StoreInfo }: PunchedWork) {
  reportButton('StartStopWorkTime', 'Punch Details');
  new PunchesDialog({ collection: model.get('Punches'), StoreInfo }).show();
}

function optIn(work: PunchedWork) {
  const model = UserModel.get('Employee');
  reportButton('StartStopWorkTime', 'OptIn', `EmployeeNo=${model.id}.`);
  new GeolocationDatacollectionView({ model, callback: () => work.render() }).show();
}

/** Below the times of an assignment: its punches, and the way to agree to their locations. */
export function moreButtons(work: PunchedWork) {
  const hasPunches = work.model.get('Punches').length > 0;
  const isOffered = isOptInOffered();
  if (!hasPunches && !isOffered) return nothing;
  const details = html`
    <button @click=${() => showPunches(work)}>
      ${LocalizedStrings.MobileClient_Literals.Details} ${complianceIcon(work)}
    </button>`;
  const agree = html`
    <button @click=${() => optIn(work)}>
      ${icon('located')} ${LocalizedStrings.MobileClient_Views.StartStopWorkTimeView_OptIn}
    </button>`;
  return html`<div class="work-buttons">
    ${hasPunches ? details : nothing} ${isOffered ? agree : nothing}
  </div>`;
}
