import { path } from '../../lib/address';
import { AppModel } from '../../models/app';
import type { SJAModel } from '../../models/assignment';
import { OpportunityModel } from '../../models/opportunity';
import { UserModel } from '../../models/user';
import type { ValidationMessage } from '../../models/validation-message';
import { LocalizedStrings } from '../../nls/localized-strings';
import { reportButton } from '../../services/app-action-log';
import { application, type OpenWork } from '../../services/application';
import { load } from '../../services/load';
import { pages } from '../../services/screen';
import { callService } from '../../services/web-service';
import { tellAnswered } from '../calendar/offers';
import { resumeSaves } from '../common/justification-dialog';
import { promptDiscardChanges } from '../common/leave-unsaved';
import { PageView } from '../common/page';
import { validate } from '../common/validation-dialog';
import { whileSaving } from '../common/while-saving';
import { WorkTimeView } from '../common/worktime';
import { answerOffer } from './offer-answer';
import template from './opportunity.tpl';
import { declineOpportunity } from './opportunity-decline-reason';

export { tellAnswered };

export interface OfferData {
  Opportunity: object;
  /** Proposed for work without a date and time. */
  BeginDateTime: string;
}

export async function getLoadData({ oppid }: { oppid: string }) {
  const { id } = UserModel.ownEmployee();
  const body = {
    begindatetime: AppModel.get('calendarDisplayDate'),
    opportunityno: oppid,
    employeeno: AppModel.get('calendarEmployeeNo') || id,
  };
  const data = (await load(() => callService('POST', 'opportunitydata/', { body }), {
    objectName: 'Opportunity (getLoadData)',
    data: `Opportunity: ${oppid}`,
    whatHappened: 'An error occurred while fetching Opportunity.',
  })) as OfferData | undefined;
  return data && { model: new OpportunityModel(data.Opportunity), data };
}

interface OpportunityOptions {
  model: OpportunityModel;
  BeginDateTime?: string;
}

const documentsRoute = (assignment: SJAModel) =>
  path`callreport/${assignment.get('StoreJobNo')}/${assignment.id}/0/docs`;

/** The offer, at hand also for the way back from its documents. */
export function openOffer(offer: OpportunityModel): OpenWork {
  const pagesOfOffer = [path`opportunity/${offer.id}`, documentsRoute(offer.getAssignment())];
  const prompt = LocalizedStrings.MobileClient_Views.OpportunityView_DiscardChangesPrompt;
  return {
    goesOnAt: fragment => pagesOfOffer.includes(fragment),
    isUnsaved: () => offer.changedAfterFetch,
    confirmDiscard: () => promptDiscardChanges('Opportunity', undefined, prompt),
    end() {
      application.VUVeruda.currentOpportunity = undefined;
    },
    // The page before the offer comes, wherever the user was heading; from the documents a step back would end here.
    leave: goOn => (pages.currentPageView instanceof OpportunityView ? application.VUVeruda.back() : goOn()),
  };
}

/** Work that is offered to the employee, who says when to do it, or declines. */
export class OpportunityView extends PageView {
  override headerConfig = {
    title: LocalizedStrings.DesktopClient_Views.Opportunity_Exception_HeaderText,
    backBtn: true,
    mailBtn: false,
  };
  readonly model: OpportunityModel;
  readonly assignment: SJAModel;
  readonly picker: WorkTimeView;
  readonly isTimeFixed: boolean;
  /** The firm itself has stopped the work for now. */
  readonly isStopped: boolean;

  constructor({ model, BeginDateTime }: OpportunityOptions) {
    super();
    const assignment = model.getAssignment();
    this.model = model;
    this.assignment = assignment;
    this.isTimeFixed = model.isTimeFixed();
    this.isStopped = assignment.get('IsHourglass') || assignment.get('IsBlue');
    this.picker = this.own(new WorkTimeView({ model: assignment }));

    const isUnplanned = !assignment.get('BeginDate') && !assignment.get('BeginTime');
    if (BeginDateTime && isUnplanned && !this.isTimeFixed && !model.changedAfterFetch) {
      assignment.set({ BeginDate: BeginDateTime, BeginTime: BeginDateTime });
    }
    this.listenTo(assignment, 'change:BeginDate change:BeginTime', () => {
      model.changedAfterFetch = true;
    });
    resumeSaves(this, model, () => {}); // it may have been for either answer: the user gives it again
  }

  render() {
    const { isTimeFixed: readOnly, isStopped: disabled, assignment } = this;
    const isShown = !readOnly || Boolean(assignment.get('BeginDate') && assignment.get('BeginTime'));
    const options = { readOnly, disabled, showBeginDate: isShown, showBeginTime: isShown };
    this.picker.render({ ...options, showEndTime: false, showDuration: true });
    this.update();
    this.trigger('ListenToModel');
  }

  update() {
    this.draw(template(this));
  }

  get documentsRoute() {
    return documentsRoute(this.assignment);
  }

  #report(button: string) {
    reportButton('Opportunity', `Accept - ${button}`, `SJANo=${this.assignment.id}.`);
  }

  async validateAndAccept() {
    const isAccepted = await whileSaving(this, () => {
      this.#report('validateAndAccept');
      this.trigger('StopListeningToModel');
      return this.#accept();
    });
    if (isAccepted) this.#leave();
  }

  async #accept() {
    const { model } = this;
    const findings: ValidationMessage[] = [];
    model.beforeUpdate(findings);
    if (findings.length) {
      await validate(findings, { record: model });
      return false;
    }
    const reply = await answerOffer(
      this.#planned(),
      { Response: 'A' },
      {
        objectName: 'Opportunity (localValidationPassed)',
        whatHappened: 'An error occurred while Accepting Opportunity.',
      },
    );
    if (reply?.NoLongerAvailable) await tellAnswered('Accept');
    return reply !== undefined;
  }

  /** The offer as the employee takes it; the page keeps its own, also for another attempt. */
  #planned() {
    const offer = this.model.clone();
    const assignment = offer.getAssignment();
    if (this.isTimeFixed || !assignment.get('BeginTime')) return offer;
    assignment.setEndDateTime();
    assignment.set('Status', 'Scheduled');
    return offer;
  }

  declineOpportunity() {
    this.#report('declineOpportunity');
    declineOpportunity({ model: this.model, callback: () => this.#leave() });
  }

  /** Nothing more can be answered until the calendar is there, nor by a way back to this page. */
  #leave() {
    this.isDone = true;
    this.model.changedAfterFetch = false;
    this.update();
    if (this.el.isConnected) application.VUVeruda.navigate('#calendar', { trigger: true, replace: true });
  }
}
