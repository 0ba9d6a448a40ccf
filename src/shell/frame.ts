import type { Page } from '../lib/pages';
import type { FramedPage } from '../services/application';
import { FooterView } from '../views/shell/footer';
import { HeaderView } from '../views/shell/header';

interface Frame {
  header: HeaderView;
  footer: FooterView;
}

const frames = new WeakMap<Page, Frame>();

/** Puts header and footer around a page's content; they leave with the page. */
export function frame(page: FramedPage) {
  const { header, footer } = frames.get(page) ?? { header: new HeaderView(), footer: new FooterView() };
  frames.set(page, { header, footer });
  header.render(page.headerConfig);
  footer.render();
  page.el.prepend(header.el);
  page.el.append(footer.el);
}

/** Ends what the frame of a removed page listens to. */
export function unframe(page: Page) {
  frames.get(page)?.header.remove();
  frames.get(page)?.footer.remove();
  frames.delete(page);
}
