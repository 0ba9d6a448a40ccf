import { isApp } from '../device/platform';
import type { Json } from '../lib/plain';
import { toPlain } from '../lib/plain';
import type { SetOptions } from '../lib/record';
import { type Key, recordStore } from '../lib/record-store';
import { reportErrorEx } from '../services/error-log';
import { StoredState } from './stored-state';

/** An answer that was given on the survey page and not yet handed to the call report. */
export interface KeptAnswer {
  survey: Key;
  SurveyQuestionNo: number;
  Answer: object;
}

interface RecoveryState {
  /** Fragment of the edit page on screen, with its "#". */
  CurrentView: string;
  /** Fragments that led there, joined by ",", the oldest first. */
  EditViewHistory: string;
  /** The page is of an earlier run, or set aside: no page of this run holds its work. */
  AllowPreviousView: boolean;
  CurrentViewModel: Json;
  CurrentModelState: Json;
  CurrentModelDirty: boolean;
  OriginalModelDirty: boolean;
  CurrentViewData: unknown;
  ParentCallReport: Json;
  ParentModelDirty: boolean;
  ParentModelState: Json;
  [answer: AnswerName]: KeptAnswer;
}

type AnswerName = `Answer ${string}`;
const isAnswer = (name: string): name is AnswerName => name.startsWith('Answer ');

/** Large, or written with every key: copies are made once, and each is stored by itself. */
const PARTS = ['CurrentViewModel', 'CurrentModelState', 'ParentCallReport', 'ParentModelState'] as const;
type Part = (typeof PARTS)[number] | AnswerName;
const isPart = (name: string): name is Part => PARTS.includes(name as (typeof PARTS)[number]) || isAnswer(name);

/** Records are taken as they are. */
export type Kept = { [K in keyof RecoveryState]?: (K extends Part ? object : RecoveryState[K]) | undefined };

export const answerName = ({ survey, SurveyQuestionNo }: Partial<KeptAnswer>): AnswerName =>
  `Answer ${survey} ${SurveyQuestionNo}`;

/** Unsaved work as it stands, so that it can be offered again after a crash. */
class RecoveryRecord extends StoredState<RecoveryState> {
  protected readonly place = { store: 'AppState', key: 'current' };
  /** Parts, and the key of all that is none. */
  readonly #unwritten = new Set<string>([...PARTS, this.place.key]);

  override get<K extends keyof RecoveryState>(name: K) {
    const value = super.get(name);
    return (isPart(name) ? toPlain(value) : value) as RecoveryState[K];
  }

  /** Records are held as data: a later change of the live record differs from it, and so is written. */
  override set<K extends keyof RecoveryState>(name: K, value: Kept[K], options?: SetOptions): this;
  override set(values: Kept, options?: SetOptions): this;
  override set(first: keyof RecoveryState | Kept, ...rest: unknown[]) {
    const isOne = typeof first === 'string';
    const values: Json = isOne ? { [first]: rest[0] } : { ...first };
    for (const name of Object.keys(values).filter(isPart)) values[name] = toPlain(values[name]);
    return super.set(values as Partial<RecoveryState>, (isOne ? rest[1] : rest[0]) as SetOptions);
  }

  /** In one write, so that nothing of the last page is left over; without a new one the way there may stay. */
  replacePage(page: Kept) {
    const { AllowPreviousView, ...last } = this.attributes;
    this.set({ ...Object.fromEntries(Object.keys(last).map(name => [name, undefined])), ...page });
  }

  /** Each under its name. */
  keptAnswers() {
    const answers = Object.entries(this.attributes).filter(([name, answer]) => isAnswer(name) && answer);
    return Object.fromEntries(answers) as Record<AnswerName, KeptAnswer>;
  }

  protected override async read() {
    const { store, key } = this.place;
    const answers = (await recordStore.getAll('Answers')) as unknown as KeptAnswer[];
    if (answers.length) {
      // earlier versions had them in a store of their own
      await recordStore.putAll(store, Object.fromEntries(answers.map(answer => [answerName(answer), answer])));
      await recordStore.clear(['Answers']);
    }
    const { [key]: state, ...parts } = await recordStore.getAllByKey(store);
    return state && { ...state, ...parts };
  }

  /** Read late, it may meet a page of this run: two pages' work is never mixed. */
  protected override async revive(stored: Json) {
    if (!this.has('CurrentView')) return stored;
    for (const name of Object.keys(stored).filter(isPart)) this.#unwritten.add(name);
    return {};
  }

  /** Only the installed application ever reads it. */
  override async write() {
    for (const name of this.lastChanged) this.#unwritten.add(isPart(name) ? name : this.place.key);
    if (isApp()) await super.write();
  }

  /** All at once, so that no page meets the record of another; but only what has changed. */
  protected override async put() {
    await this.readLate();
    const names = [...this.#unwritten];
    this.#unwritten.clear();
    const others = Object.fromEntries(Object.entries(this.attributes).filter(([name]) => !isPart(name)));
    const state: Json = { ...this.attributes, [this.place.key]: others };
    try {
      await recordStore.putAll(this.place.store, Object.fromEntries(names.map(name => [name, state[name] ?? null])));
    } catch (error) {
      for (const name of names) this.#unwritten.add(name);
      throw error;
    }
  }

  protected override writeFailed(error: unknown) {
    const data = `storage=sql, response=${error}`;
    reportErrorEx(null, 'AppStateModel', data, 'An error occurred while saving the AppStateModel.');
  }
}

export const AppStateModel = new RecoveryRecord();
export type AppStateModel = typeof AppStateModel;
