import { pages } from '../../services/screen';
import type { PageView } from './page';

interface SavingPage extends PageView {
  isSaving: boolean;
  /** Draws the page's own controls. */
  update(): void;
}

/** A page saves one thing at a time, and is free again however that ends. */
export async function whileSaving(page: SavingPage, job: () => Promise<unknown>) {
  if (page.isSaving) return;
  page.isSaving = true;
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
