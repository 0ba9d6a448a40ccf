import { SJAModel } from '../../models/assignment';
import { ActionLevel, reportAppActionLog, reportDialog } from '../../services/app-action-log';
import { ask } from '../../services/ask';
import { VarnBaseDialog } from '../../services/dialog';
import { ReassignView } from './reassign';
import './scheduling.css';

interface ReassignDialogOptions {
  model?: SJAModel;
  /** A link from outside names the assignment by its key, and waits for the answer. */
  sjaid?: string;
  callback?(answer: 'ok' | 'unauth' | 'error'): void;
}

/** Gives an assignment to another employee; over when that is done or given up. */
export class ReassignDialog extends VarnBaseDialog {
  readonly id = 'pupReassign';
  override maxWidth = 600;
  #model?: SJAModel;

  constructor({ model, sjaid, callback }: ReassignDialogOptions) {
    super();
    this.el.classList.add('wide');
    this.#model = model;
    reportDialog('ReassignDialog');
    if (!model) void this.#load(Number(sjaid)).then(callback);
  }

  async #load(PK: number) {
    reportAppActionLog(ActionLevel.function, ['Function', 'ReassignDialog', 'ReAssignListLoaded'], `SJANo=${PK}.`);
    const model = new SJAModel({ PK });
    const answer = await ask(() => model.fetch(), {
      objectName: 'Reassign (Assignment)',
      data: `assignment ID: ${PK}`,
      whatHappened: 'An error occurred while fetching Assignment.',
    });
    if (!answer) return 'error';
    if (!model.get('AllowReassign')) return 'unauth';
    this.#model = model;
    return 'ok';
  }

  render() {
    if (!this.#model) return;
    const view = this.own(new ReassignView({ model: this.#model, parentPopup: this }));
    view.render();
    this.el.replaceChildren(view.el);
  }
}
