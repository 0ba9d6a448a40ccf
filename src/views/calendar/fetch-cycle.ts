import type { FailedResponse } from '../../lib/http';
import { isSame } from '../../lib/plain';
import { BusyIndicator } from '../../services/busy-indicator';
import { displayServerError } from '../../services/server-errors';
import { renewSession } from '../../services/session';
import type { BaseCalendarView } from './calendar-base';
import { keyOf } from './scheduler';

/** Whose records are shown; nobody's number means the user's own. */
type Owner = { EmployeeNo?: number; StoreNo?: number };
export type FetchParameters = ReturnType<BaseCalendarView['getDateFetchParameters']> & Owner;

export interface CycleRequest {
  answer: Promise<unknown>;
  /** Not called for an answer that nobody wants any more. */
  take(answer: unknown): void;
  whatHappened: string;
}

/**
 * Fetches what a calendar shows, unless it is held or on its way; the view raises "dataBound" whenever it is there, and
 * "refused" as soon as one answer says that it is not for the user.
 */
export class FetchCycle {
  /** Of the records that the calendar holds. */
  lastFetchParameters?: FetchParameters;
  currentFetchParameters?: FetchParameters;

  constructor(
    private readonly view: BaseCalendarView,
    private readonly objectName: string,
  ) {}

  /** `start` empties the calendar and sends the requests. True when a new answer was drawn. */
  async run(owner: Owner, force: boolean, start: (parameters: FetchParameters) => CycleRequest[]): Promise<boolean> {
    const parameters = { ...this.view.getDateFetchParameters(), ...owner };
    if (!force && this.#isHeld(parameters)) {
      this.#finish();
      return false;
    }
    if (!force && isSame(parameters, this.currentFetchParameters)) return false;
    this.currentFetchParameters = parameters;
    this.lastFetchParameters = undefined;
    const state = await BusyIndicator.enqueue(this.#complete(parameters, start(parameters)));
    if (state === 'unauthorised' && (await renewSession())) void this.view.populate(force);
    return state === 'drawn';
  }

  /** Answers that are still on their way are for nobody. */
  remove() {
    this.currentFetchParameters = undefined;
  }

  #isHeld({ EmployeeNo, StoreNo }: FetchParameters) {
    const held = this.lastFetchParameters;
    if (!held || held.EmployeeNo !== EmployeeNo || held.StoreNo !== StoreNo) return false;
    const days = this.view.getScheduler().days.map(keyOf);
    return held.StartDate <= days[0] && days[days.length - 1] <= held.EndDate;
  }

  async #complete(parameters: FetchParameters, requests: CycleRequest[]) {
    // A refusal leads away from the page, which would not be there to hear of it after the other answers.
    for (const { answer } of requests) {
      answer.catch((failure: FailedResponse) => {
        if (failure?.status === 403 && this.currentFetchParameters === parameters) this.view.trigger('refused');
      });
    }
    const outcomes = await Promise.allSettled(requests.map(({ answer }) => answer));
    if (this.currentFetchParameters !== parameters) return 'outdated';
    this.currentFetchParameters = undefined;
    const failures = outcomes.map(outcome =>
      outcome.status === 'rejected' ? (outcome.reason as FailedResponse) : null,
    );
    if (failures.some(failure => failure?.status === 401)) return 'unauthorised';
    if (failures.some(failure => failure?.status === 403)) return 'refused';

    outcomes.forEach((outcome, index) => {
      if (outcome.status === 'fulfilled') requests[index].take(outcome.value);
    });
    this.view.hasFailed = Boolean(failures[0]); // what comes beside the records can be missed
    this.lastFetchParameters = parameters; // also of a failed request: it would only fail again
    this.#finish();
    this.#tell(failures, requests);
    return 'drawn';
  }

  #tell(failures: (FailedResponse | null)[], requests: CycleRequest[]) {
    const { objectName } = this;
    failures.forEach((errorResponse, index) => {
      const { whatHappened } = requests[index];
      if (errorResponse) void displayServerError({ errorResponse, objectName, whatHappened });
    });
  }

  #finish() {
    this.view.renderTimes();
    this.view.refreshScheduledCollection();
    this.view.trigger('dataBound');
  }
}
