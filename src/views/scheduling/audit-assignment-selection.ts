import { path } from '../../lib/address';
import { SJAModel } from '../../models/assignment';
import { TimeCollection } from '../../models/time-collection';
import { timeTexts } from '../../nls/localized-strings';
import { reportButton } from '../../services/app-action-log';
import { carryOut } from '../../services/ask';
import { EventDispatcher } from '../../services/event-dispatcher';
import { LatestRequest } from '../../services/latest-request';
import { load } from '../../services/load';
import { callService } from '../../services/web-service';
import { ContextMenuTimeList } from '../calendar/time-list';
import { PageView } from '../common/page';
import template from './audit-assignment-selection.tpl';
import './scheduling.css';

export interface AuditJob {
  PK: number;
  JobDescription: string;
}

export interface AuditData {
  auditJobs: AuditJob[];
  auditingAssignments: object[];
}

const whatFailed = (what: string) => `An error occurred while fetching ${what}.`;

const fetchList = async (address: string) =>
  ((await callService('GET', address)) as { Collection: unknown[] }).Collection;

const fetchAudits = (sjaid: unknown) =>
  fetchList(path`assignmentreview/auditingassignments/${sjaid}`) as Promise<object[]>;

/** Waits for one of several requests; when one has failed, the others need no telling. */
function wait<T>(request: Promise<T>, sjaid: string, name: string, what: string) {
  return load(() => request, {
    objectName: `Audit Assignment Selection (getLoadData - ${name})`,
    data: `SJA: ${sjaid}`,
    whatHappened: whatFailed(what),
  });
}

export async function getLoadData({ sjaid }: { sjaid: string }) {
  const model = new SJAModel({ PK: Number(sjaid) });
  const requests = [
    model.fetch(),
    fetchList(path`assignmentreview/auditjobs/${sjaid}`) as Promise<AuditJob[]>,
    fetchAudits(sjaid),
  ] as const;
  void Promise.allSettled(requests); // one that nobody waits for any more is no fault of the application
  if (!(await wait(requests[0], sjaid, 'SJAModel', 'an Assignment'))) return undefined;
  const auditJobs = await wait(requests[1], sjaid, 'auditjobs', 'Audit Jobs');
  const auditingAssignments =
    auditJobs && (await wait(requests[2], sjaid, 'auditingassignments', 'Auditing Assignments'));
  return auditingAssignments && { model, data: { auditJobs, auditingAssignments } };
}

/** Has the work of an assignment reviewed by another one, and shows the reviews that there are. */
export class AuditAssignmentSelectionView extends PageView {
  override headerConfig = {
    title: timeTexts().dlg_AuditSelectionAssignment_TitleText,
    backBtn: true,
    mailBtn: false,
  };
  readonly model: SJAModel;
  readonly auditJobs: AuditJob[];
  readonly timeListView = this.own(new ContextMenuTimeList({ DisplayEmployeeName: true }));
  readonly #audits = this.own(new LatestRequest());

  constructor({ model, auditJobs = [], auditingAssignments = [] }: { model: SJAModel } & Partial<AuditData>) {
    super();
    this.model = model;
    this.auditJobs = auditJobs;
    this.timeListView.el.classList.add('limited');
    this.#list(auditingAssignments);
    this.listenTo(EventDispatcher, 'timeUpdated', this.fetchAuditingAssignments);
  }

  render() {
    this.draw(template(this));
  }

  #list(auditingAssignments: object[]) {
    this.timeListView.setCollection(new TimeCollection(auditingAssignments));
    this.timeListView.render();
  }

  /** Every tap creates one. */
  async createAuditJob({ PK }: AuditJob) {
    reportButton('AuditAssignmentSelection', 'CreateAuditJob', `auditJobPK=${PK}.`);
    const create = () =>
      callService('PUT', path`assignmentreview/createauditingassignment/${this.model.id}/${PK}`, { answer: 'text' });
    const isCreated = await carryOut(create, this.#failure('createAuditJob', 'Audit Jobs'));
    if (isCreated && this.el.isConnected) await this.fetchAuditingAssignments();
  }

  async fetchAuditingAssignments() {
    const failure = this.#failure('fetchAuditingAssignments', 'Auditing Assignments');
    const audits = await this.#audits.ask(() => fetchAudits(this.model.id), failure);
    if (audits) this.#list(audits);
  }

  #failure(operation: string, what: string) {
    return {
      objectName: `Audit Assignment Selection (${operation})`,
      data: `SJA: ${this.model.id}`,
      whatHappened: whatFailed(what),
      goesBack: true,
    };
  }
}
