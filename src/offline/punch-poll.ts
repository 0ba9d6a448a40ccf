import dayjs, { type Dayjs } from 'dayjs';
import { sameKey } from '../lib/address';
import { clock } from '../lib/clock';
import type { FailedResponse } from '../lib/http';
import { recordStore } from '../lib/record-store';
import { AppModel } from '../models/app';
import { PunchModel } from '../models/punch';
import type { SaveReply } from '../models/save-reply';
import { UserModel } from '../models/user';
import { joinStoredCallReport } from './stored-punches';

const STORE = 'Punches';
/** The one record of the store that is no punch. */
const NEXT_ATTEMPT = 'next attempt';
const DEFAULT_INTERVAL_MINUTES = 1;

/** What the web service, too, tells punches apart by; its answer may give the time with another offset. */
export function identityOf(punch: PunchModel) {
  const second = dayjs(punch.get('Location').get('ClientDateTime')).unix();
  return [punch.get('TimeNo'), punch.get('Type'), second].join(' ');
}

const madeAt = (punch: PunchModel) => dayjs(punch.get('Location').get('ClientDateTime')).valueOf();
const intervalMinutes = () => AppModel.featureNumber('Mobile_App_PunchPollIntervalMinutes', DEFAULT_INTERVAL_MINUTES);

/**
 * Punches that still have to reach the web service, in the order in which they were made. They outlive the application,
 * and each is sent only while the user who made it is logged in. Nothing is told: a punch waits until it gets through.
 */
export class PunchPollView {
  PunchPolls: PunchModel[] = [];
  nextPunchPollAttemptDate?: Dayjs;
  readonly punchPollInterval = 10_000;
  #timer?: number;
  /** The user of each punch that is kept. */
  readonly #users = new Map<string, unknown>();
  #pass?: Promise<void>;

  get isStartedPolling() {
    return this.#timer !== undefined;
  }

  /** Takes over what an earlier run has left, punches that it was just about to send included. */
  async load() {
    for (const { RDUserNo, nextPunchPollAttemptDate, ...data } of await recordStore.getAll(STORE)) {
      if (nextPunchPollAttemptDate) {
        this.nextPunchPollAttemptDate ??= dayjs(nextPunchPollAttemptDate as string);
        continue;
      }
      const punch = new PunchModel(data);
      const identity = identityOf(punch);
      if (this.#users.has(identity)) continue; // made by this run meanwhile
      this.#users.set(identity, RDUserNo);
      this.#queue(punch);
    }
    this.startPolling();
  }

  /** Writes a new punch down before anything else happens to it, so that it is sent even if the application dies. */
  keep(punch: PunchModel) {
    const identity = identityOf(punch);
    if (!this.#users.has(identity)) this.#users.set(identity, UserModel.get('RDUserNo'));
    void recordStore.put(STORE, { ...punch.toJSON(), RDUserNo: this.#users.get(identity) }, identity);
  }

  isOwn(punch: PunchModel) {
    return sameKey(this.#users.get(identityOf(punch)), UserModel.get('RDUserNo'));
  }

  /** What the present user may send. */
  own() {
    return this.PunchPolls.filter(punch => this.isOwn(punch));
  }

  /** Queues a punch, in place of an earlier copy that may know less about where it was made. */
  push(punch: PunchModel) {
    this.#queue(punch);
    this.keep(punch);
    if (this.isStartedPolling) return;
    this.#planAttempt();
    this.startPolling();
  }

  /** Forgets a punch, and any copy of it. */
  pop(punch: PunchModel) {
    const identity = identityOf(punch);
    this.PunchPolls = this.#without(punch);
    this.#users.delete(identity);
    void recordStore.remove(STORE, identity);
  }

  /** Whether a punch still has to be sent, once the answer to attempts under way is there. */
  async isWaiting(punch: PunchModel) {
    await this.#pass;
    return this.PunchPolls.includes(punch);
  }

  startPolling() {
    if (this.isStartedPolling || !this.PunchPolls.length) return;
    this.#timer = clock.setInterval(() => this.#tick(), this.punchPollInterval);
  }

  stopPolling() {
    clock.clear(this.#timer);
    this.#timer = undefined;
  }

  #without(punch: PunchModel) {
    const identity = identityOf(punch);
    return this.PunchPolls.filter(other => identityOf(other) !== identity);
  }

  #queue(punch: PunchModel) {
    this.PunchPolls = [...this.#without(punch), punch].sort((a, b) => madeAt(a) - madeAt(b));
  }

  /** An attempt may have been planned while the device's clock was ahead. */
  #isDue() {
    const minutes = this.nextPunchPollAttemptDate?.diff(clock.now(), 'minute', true) ?? -1;
    return minutes < 0 || minutes > intervalMinutes();
  }

  #planAttempt() {
    this.nextPunchPollAttemptDate = dayjs(clock.now()).add(intervalMinutes(), 'minute');
    void recordStore.put(STORE, { nextPunchPollAttemptDate: this.nextPunchPollAttemptDate }, NEXT_ATTEMPT);
  }

  async #tick() {
    if (!this.PunchPolls.length) return this.stopPolling();
    if (this.#pass || !this.#isDue()) return;
    this.#planAttempt();
    this.#pass = this.#sendAll();
    await this.#pass;
    this.#pass = undefined;
  }

  /** One after the other, since work begins before it ends; one that does not get through holds up none. */
  async #sendAll() {
    for (const punch of this.PunchPolls.filter(each => !each.get('hasValidationError'))) {
      if (!this.isStartedPolling) return; // the way online goes on with them
      // Asked anew each time: another user may have logged in meanwhile.
      if (this.own().includes(punch)) await this.#send(punch);
    }
  }

  async #send(punch: PunchModel) {
    try {
      await this.#take((await punch.save({ IgnoreWarnings: true })) as SaveReply, punch);
    } catch (error) {
      (error as FailedResponse).forbiddenResponseHandled = true; // no page change for what nobody has just asked for
    }
  }

  async #take({ SaveSucceeded, ValidationMessages }: SaveReply, punch: PunchModel) {
    if (!this.PunchPolls.includes(punch)) return; // a newer copy waits, or the punch got through another way
    if (SaveSucceeded) {
      await joinStoredCallReport(punch).catch(() => undefined); // the web service has it, so the copy may lack it
      this.pop(punch);
    } else if (ValidationMessages?.length) {
      punch.set('hasValidationError', true);
      this.keep(punch);
    }
  }
}

export const PunchPoll = new PunchPollView();
