import { path } from '../lib/address';
import { application } from './application';
import { callService } from './web-service';

const LOCAL_STORAGE_NOTE = ' – reported from local storage –';

/** The value behind a name in an address, a text or JSON, also in JSON within JSON with its escaped quotes. */
const named = (names: string) =>
  new RegExp(`((?:${names})\\\\*["']?\\s*[:=]\\s*)(?:(\\\\*["'])(.*?)(?<!\\\\)\\2|([^\\s,;&}"'\\\\]+))`, 'gi');
const SECRETS = named('PXAuth|SessionID|Password(?:Confirm)?|CardDigits');
const PUSH_TOKENS = named('TokenID');
const CARD_NUMBERS = /(?<!\d)(?:\d[ -]?){11,15}(\d{4})(?!\d)/g;

/** Leaves no session, password or card number in a text, and of a push token the last four characters. */
export const withoutSecrets = (text: string) =>
  text
    .replace(SECRETS, '$1$2$2')
    .replace(
      PUSH_TOKENS,
      (_, name, quote = '', quoted = '', plain = '') => name + quote + (quoted + plain).slice(-4) + quote,
    )
    .replace(CARD_NUMBERS, 'XXXX$1');

const withoutSecretTexts = <T extends object>(record: T): T =>
  JSON.parse(JSON.stringify(record), (_, value) => (typeof value === 'string' ? withoutSecrets(value) : value));

/** The mode in which a record was made. */
export function modePrefix() {
  const isOnline = application.AppModel?.get('OnlineState');
  return `${isOnline === undefined ? 'AppModel undefined' : isOnline ? 'Online' : 'Offline'} \n`;
}

/** The device's small store holds some five million, also for a photo that is being taken. */
const MOST_CHARACTERS = 1_000_000;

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
    const clean = withoutSecretTexts(record);
    if (application.AppModel?.get('OnlineState') === false) return this.#keep([clean]);
    this.#pending.push(clean);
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

  /** Newer records push out the oldest. */
  #keep(records: T[]) {
    let kept = [...this.#stored(), ...records];
    while (JSON.stringify(kept).length > MOST_CHARACTERS) kept = kept.slice(Math.ceil(kept.length / 10));
    this.#store(kept);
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
