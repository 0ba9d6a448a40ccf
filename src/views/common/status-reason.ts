import { type Query, sameKey } from '../../lib/address';
import type { Key } from '../../lib/record-store';
import { View } from '../../lib/view';
import { callService } from '../../services/web-service';
import template from './status-reason.tpl';

/** Why work is skipped, left out or turned down. */
export interface StatusReason {
  PK: number;
  Description: string;
  RequiresExplanation: boolean;
  /** Fits an offer of work that is planned already. */
  ProvisionalOffer?: boolean;
}

export async function fetchStatusReasons(query: Query) {
  const answer = (await callService('GET', 'statusreasons/', { query })) as { Collection?: StatusReason[] };
  return answer.Collection ?? [];
}

const EXPLANATION_MIN_LENGTH = 4;

interface StatusReasonOptions {
  label: string;
  reasons: readonly StatusReason[];
  /** What is chosen and written at first. */
  StatusReasonNo?: Key | null;
  StatusReason?: string | null;
}

/** Asks for a reason, and for an explanation where the reason needs one; raises "change". */
export class StatusReasonView extends View {
  reason?: StatusReason;
  explanation: string;

  constructor(readonly options: StatusReasonOptions) {
    super();
    this.el.className = 'form';
    this.reason = options.reasons.find(({ PK }) => sameKey(PK, options.StatusReasonNo));
    this.explanation = options.StatusReason ?? '';
    this.render();
  }

  render() {
    this.draw(template(this));
  }

  get isComplete() {
    if (!this.reason) return false;
    return !this.reason.RequiresExplanation || this.explanation.length >= EXPLANATION_MIN_LENGTH;
  }

  /** The choice as records carry it. */
  get answer() {
    return { StatusReasonNo: String(this.reason?.PK ?? -1), StatusReason: this.explanation };
  }

  chooseReason({ target }: Event) {
    const { value } = target as HTMLSelectElement;
    this.reason = this.options.reasons.find(({ PK }) => sameKey(PK, value));
    this.#changed();
  }

  explain({ target }: Event) {
    this.explanation = (target as HTMLTextAreaElement).value;
    this.#changed();
  }

  #changed() {
    this.render();
    this.trigger('change');
  }
}
