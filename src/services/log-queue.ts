import { path } from '../lib/address';
import { application } from './application';
import { callService } from './web-service';

export const LOCAL_STORAGE_NOTE = ' – reported from local storage –';

/** Everything that must never stand in a log. */
const SECRETS: [RegExp, string][] = [
  [/(sessionID=)[^&\s"']*/gi, '$1'],
  [
    /("?(?:PXAuth|SessionID|(?:Old|New)?Password(?:Confirm)?|TokenID|\w*CardDigits)"?\s*[:=]\s*)("[^"]*"|[^\s,;&}]+)/gi,
    '$1""',
  ],
  [/(?<!\d)(?:\d[ -]?){11,15}(\d{4})(?!\d)/g, 'XXXX$1'],
];

export const withoutSecrets = (text: string) =>
  SECRETS.reduce((cleaned, [secret, replacement]) => cleaned.replace(secret, replacement), text);

/** The mode in which a record was made. */
export function modePrefix() {
  const isOnline = application.AppModel?.get('OnlineState');
  return `${isOnline === undefined ? 'AppModel undefined' : isOnline ? 'Online' : 'Offline'} \n`;
}

interface LogOptions<T> {
  path: string;
  localKey: string;
  batchSize: number;
  /** Marks a record that has waited on the device. */
  addNote(record: T, note: string): void;
}

/** Sends records in batches, one request at a time; what cannot be sent waits on the device. */
export class LogQueue<T extends object> {
  #pending: T[] = [];
  #isSending = false;

  constructor(private readonly options: LogOptions<T>) {}

  report(record: T) {
    if (application.AppModel?.get('OnlineState') === false) return this.#keep([record]);
    this.#pending.push(record);
    void this.#send();
  }

  /** Sends what waits on the device, whatever the mode. */
  drain() {
    const records = this.#stored();
    this.#store([]);
    for (const record of records) this.options.addNote(record, LOCAL_STORAGE_NOTE);
    this.#pending.push(...records);
    void this.#send();
  }

  async #send() {
    if (this.#isSending || !this.#pending.length) return;
    this.#isSending = true;
    const batch = this.#pending.splice(0, this.options.batchSize);
    try {
      await callService('POST', path`${this.options.path}/`, { body: batch });
    } catch {
      this.#isSending = false;
      return this.#keep(batch);
    }
    this.#isSending = false;
    if (this.#pending.length) void this.#send();
    else this.drain();
  }

  #keep(records: T[]) {
    this.#store([...this.#stored(), ...records]);
  }

  #stored(): T[] {
    try {
      const stored = JSON.parse(localStorage.getItem(this.options.localKey) ?? '[]');
      return Array.isArray(stored) ? stored : [];
    } catch {
      return [];
    }
  }

  #store(records: T[]) {
    try {
      localStorage.setItem(this.options.localKey, JSON.stringify(records));
    } catch {
      // A full or refused store must not hurt whoever reports.
    }
  }
}
