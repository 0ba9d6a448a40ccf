import { pages } from '../../services/screen';
import type { PageView } from './page';

interface SavingPage extends PageView {
  /** Draws the page's own controls. */
  update?(): void;
}

/** A tap on a button leaves an iPhone's keyboard open, and what is typed on would not be part of the save. */
export function closeKeyboard() {
  const field = document.activeElement;
  if (field instanceof HTMLElement && field.matches('input, textarea')) field.blur();
}

/**
 * A page saves one thing at a time, is not left meanwhile, and is free again however that ends. A job that answers true
 * was the page's last: true comes when it can be left now.
 */
export async function whileSaving(page: SavingPage, job: () => Promise<unknown>) {
  if (page.isBusy) return false;
  page.isSaving = true;
  closeKeyboard();
  page.update?.();
  try {
    page.isDone = (await job()) === true;
  } finally {
    page.isSaving = false;
    if (pages.currentPageView === page) {
      if (!page.isDone) page.trigger('ListenToModel');
      page.update?.();
    }
  }
  return page.isDone && pages.currentPageView === page;
}
