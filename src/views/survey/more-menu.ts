import type { Key } from '../../lib/record-store';
import { scrollPage } from '../../lib/scroll';
import { DocumentListDialog } from '../shell/documents-dialog';
import type { SurveyView } from './survey';

/** Room above a question that the page has scrolled to. */
const MARGIN_PX = 10;

/** How far the user has come; a grid that may stay without rows counts from its first row on. */
export function countAnswers({ itemViews }: SurveyView) {
  const answers = itemViews.map(item => item.answerModel);
  const open = answers.filter(answer => answer.IsUnanswered());
  const given = answers.filter(answer => answer.entry?.get('IsEnabled') !== false && answer.hasText());
  const done = given.filter(answer => !open.includes(answer)).length;
  return {
    done,
    all: done + open.length,
    hasOpen: open.length > 0,
    hasRequired: open.some(answer => answer.IsRequiredUnanswered()),
  };
}

const _getFirstUnansweredView = ({ itemViews }: SurveyView, isRequired: boolean) =>
  itemViews.find(({ answerModel }) => (isRequired ? answerModel.IsRequiredUnanswered() : answerModel.IsUnanswered()));

/** Leaves the bar of buttons as it will be at the end of the way. */
export async function moveToFirstUnanswered(page: SurveyView, isRequired: boolean) {
  const item = _getFirstUnansweredView(page, isRequired);
  const bar = page.stickyHeader;
  if (!item || !bar) return;
  const target = page.positionOf(item) + MARGIN_PX;
  bar.disableScroll = true;
  bar.headerTogglePoint = target;
  if (target > bar.stickyHeaderConfig.minimumScrollY) bar.hideHeader();
  await scrollPage(target);
  bar.disableScroll = false;
}

export const openDocumentsDialog = ({ model }: SurveyView) => new DocumentListDialog({ crid: model.id as Key }).show();

export const closeMoreMenu = ({ el }: SurveyView) =>
  el.querySelector<HTMLElement>('#surveyMoreMenu:popover-open')?.hidePopover();
