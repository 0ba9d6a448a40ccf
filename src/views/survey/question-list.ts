import { View } from '../../lib/view';
import type { SurveyModel } from '../../models/survey';
import type { QuestionView } from './question-view';

export interface QandAListOptions {
  /** Its questions are edited in place. */
  // biome-ignore lint/suspicious/noExplicitAny: primary and incremental surveys
  model: SurveyModel<any>;
  el?: HTMLElement;
  Disabled?: boolean;
  IsIncremental?: boolean;
  /** Of the primary list: there are incremental ones beside it. */
  HasIncremental?: boolean;
  projectJobID?: string;
  projectJobDescription?: string;
  HideDoneButton?: boolean;
}

/** The questions of one survey. */
export class QandAListView extends View {
  // biome-ignore lint/suspicious/noExplicitAny: primary and incremental surveys
  readonly model: SurveyModel<any>;
  itemViews: QuestionView[] = [];

  constructor(readonly options: QandAListOptions) {
    super(options.el ?? document.createElement('ol'));
    this.model = options.model;
  }

  render() {}

  /** Every question shows its own messages; true when there are none. */
  validateItems(ignoreMissingRequiredAnswers?: boolean): boolean {
    const results = this.itemViews.map(item => item.validate(ignoreMissingRequiredAnswers));
    return results.every(Boolean);
  }
}
