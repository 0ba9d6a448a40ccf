import { clock } from '../../lib/clock';
import type { View } from '../../lib/view';
import { EventDispatcher } from '../../services/event-dispatcher';
import { pages } from '../../services/screen';

const RESIZE_DELAY_MS = 250;

interface CalendarHost extends View {
  resizeCalendar(): void;
}

/** Fits a page's calendar once the page is on screen, and whenever the window has settled at another size. */
export function fitToWindow(page: CalendarHost) {
  page.listenTo(pages, 'shown', shown => {
    if (shown === page) page.resizeCalendar();
  });
  page.listenTo(EventDispatcher, 'window_resize', async () => {
    await clock.wait(RESIZE_DELAY_MS);
    page.resizeCalendar();
  });
}
