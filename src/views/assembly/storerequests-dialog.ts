import { hasInternetConnection } from '../../device/network';
import { path } from '../../lib/address';
import { groupBy } from '../../lib/group';
import type { FailedResponse } from '../../lib/http';
import type { CallReportModel, StoreRequest } from '../../models/callreport';
import { reportDialog } from '../../services/app-action-log';
import { ask } from '../../services/ask';
import { VarnBaseDialog } from '../../services/dialog';
import { hasOwnPage } from '../../services/server-errors';
import { callService } from '../../services/web-service';
import './storerequests-dialog.css';
import template from './storerequests-dialog.tpl';

export const COUNTS = ['OnHand', 'Assembled', 'Requested', 'Built'] as const;
type Counts = Record<(typeof COUNTS)[number], number>;

interface RequestCategory extends Counts {
  Category: string;
  Requests: StoreRequest[];
}

const sum = (requests: StoreRequest[], name: keyof Counts) =>
  requests.reduce((total, request) => total + request[name], 0);

function groupRequestCategories(requests: StoreRequest[]): RequestCategory[] {
  return [...groupBy(requests, request => request.SKUCategory)].map(([Category, Requests]) => {
    const sums = Object.fromEntries(COUNTS.map(name => [name, sum(Requests, name)])) as Counts;
    return { Category, Requests, ...sums };
  });
}

const isOpen = ({ Requested, Built }: StoreRequest) => Requested > 0 && Requested > Built;

/** What the store would like to have assembled now; without a connection, what it wanted when last asked. */
export class StoreRequestsDialog extends VarnBaseDialog {
  readonly id = 'storerequests-dialog';
  override deferShow = true;
  override maxWidth = 400;
  isRequestsOnly = false;
  /** The list could not be renewed. */
  hasFailed = false;
  readonly #model: CallReportModel;

  constructor({ model }: { model: CallReportModel }) {
    super();
    this.#model = model;
    reportDialog('StoreRequests');
    this.el.classList.add('storerequests-dialog');
    void this.loadViewData();
  }

  /** Also asks while the user works offline, as long as there is a connection. */
  async loadViewData() {
    const storeNo = this.#model.get('StoreInfo')?.PK;
    const failure = {
      objectName: 'AssemblyStoreRequestsDialog (loadViewData)',
      data: `StoreNo: ${storeNo}`,
      whatHappened: 'An error occurred while loading Assembly Store Requests.',
    };
    const answer = hasInternetConnection() && (await ask(() => this.#fetch(storeNo), failure));
    if (answer) this.#model.set({ AssemblyItemRequests: answer.AssemblyItemRequests }, { received: true });
    else this.hasFailed = true;
    this.deferShow = false;
  }

  async #fetch(storeNo: number) {
    try {
      const answer = await callService('GET', path`assemblyphoto/storerequests/${storeNo}/`);
      return answer as { AssemblyItemRequests: StoreRequest[] };
    } catch (error) {
      if (hasOwnPage(error as FailedResponse)) this.cancelShow();
      throw error;
    }
  }

  render() {
    this.draw(template(this));
  }

  get categories() {
    const requests = this.#model.get('AssemblyItemRequests') ?? [];
    return groupRequestCategories(this.isRequestsOnly ? requests.filter(isOpen) : requests);
  }

  bindRequestData(event: Event) {
    this.isRequestsOnly = (event.target as HTMLInputElement).checked;
    this.render();
  }

  refresh() {
    this.close();
    new StoreRequestsDialog({ model: this.#model }).show();
  }
}
