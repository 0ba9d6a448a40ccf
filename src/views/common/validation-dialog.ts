import type { Popup } from '../../lib/popups';
import type { AnyRecord } from '../../lib/record';
import { JustificationModel } from '../../models/justification';
import type { ValidationMessage } from '../../models/validation-message';
import { reportButton, reportDialog } from '../../services/app-action-log';
import { VarnBaseDialog } from '../../services/dialog';
import './dialogs.css';
import { justify } from './justification-dialog';
import template from './validation-dialog.tpl';

let shown = 0;

/** Lists errors, which end a save, or else warnings, which the user may accept. */
export class ValidationDialog extends VarnBaseDialog {
  readonly id = `validation-${++shown}`;
  override minWidth = 280;
  override maxWidth = 400;
  readonly hasErrors: boolean;
  readonly listed: ValidationMessage[];

  constructor(private readonly messages: readonly ValidationMessage[]) {
    super();
    const errors = messages.filter(message => message.IsError);
    this.hasErrors = errors.length > 0;
    this.listed = this.hasErrors ? errors : messages.filter(message => message.IsWarning);
    this.el.addEventListener('click', ({ target }) => {
      if ((target as Element).closest('a[href^="#"]')) this.close(); // the page is not left while its save waits here
    });
  }

  render() {
    this.draw(template(this));
  }

  accept() {
    this.end('OK', !this.hasErrors);
  }

  cancel() {
    this.end('Cancel', false);
  }

  private end(button: string, isAccepted: boolean) {
    const texts = this.messages.map(({ Message }) => `${Message}. `).join('');
    reportButton('ValidationDialog', button, `validationMessage=${texts}`);
    this.dialogResult = isAccepted;
    this.close();
  }
}

async function acceptFindings(messages: readonly ValidationMessage[]) {
  const dialog = new ValidationDialog(messages);
  if (dialog.listed.length === 0) return true;
  dialog.show();
  return (await dialog.finished) === true;
}

/** Each type once, the last one first. */
function requiredTypes(messages: readonly ValidationMessage[]) {
  const requirements = messages.filter(
    message => !message.IsError && !message.IsWarning && message.IsJustificationRequirement,
  );
  return [...new Set(requirements.map(({ JustificationType = '' }) => JustificationType))].reverse();
}

/** False when the user gives up; the record takes the justifications only when all are given. */
async function collectJustifications(types: readonly string[], record: AnyRecord) {
  const justifications = [];
  for (const JustificationType of types) {
    const { TeamNo, ParentTimeNo } = record.attributes;
    const justification = await justify(new JustificationModel({ JustificationType, TeamNo, ParentTimeNo }));
    if (!justification) return false;
    justifications.push(justification.toJSON());
  }
  if (justifications.length) record.set('Justifications', [...(record.get('Justifications') ?? []), ...justifications]);
  return true;
}

interface ValidateOptions {
  /** What is being saved; it takes the justifications, so the save that follows must send it or a copy of it. */
  record: AnyRecord;
  /** Hides meanwhile. */
  parentPopup?: Popup;
}

/**
 * Takes the user through the findings about a save: true when it may go on, as a rule with warnings ignored;
 * false at errors, or when the user cancels.
 */
export async function validate(messages: readonly ValidationMessage[], { record, parentPopup }: ValidateOptions) {
  reportDialog('ValidationDialog');
  parentPopup?.hide(false);
  const isPassed = (await acceptFindings(messages)) && (await collectJustifications(requiredTypes(messages), record));
  parentPopup?.show();
  return isPassed;
}
