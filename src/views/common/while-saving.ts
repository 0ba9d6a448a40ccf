import { pages } from '../../services/screen';
import type { PageView } from './page';

interface SavingPage extends PageView {
  isSaving: boolean;
  /** Draws the page's own controls. */
  update(): void;
}

/** A tap on a button leaves an iPhone's keyboard open, and what is typed on would not be part of the save. */
export function closeKeyboard() {
  const field = document.activeElement;
  if (field instanceof HTMLElement && field.matches('input, textarea')) field.blur();
}

/** A page saves one thing at a time, and is free again however that ends. */
export async function whileSaving(page: SavingPage, job: () => Promise<unknown>) {
  if (page.isSaving) return;
  page.isSaving = true;
  closeKeyboard();
  try {
    await job();
  } finally {
    page.isSaving = false;
    if (pages.currentPageView === page) {
      page.trigger('ListenToModel');
      page.update();
    }
  }
}

/** For pages that are left after their save: once it has succeeded no other begins, which would enter the same twice. */
export async function saveOnce(page: SavingPage, save: () => Promise<boolean>) {
  if (page.isSaving) return false;
  page.isSaving = true;
  closeKeyboard();
  page.update();
  let isDone = false;
  try {
    isDone = await save();
  } finally {
    page.isSaving = isDone;
    page.update();
    if (!isDone) page.trigger('ListenToModel');
  }
  return isDone && page.el.isConnected;
}
