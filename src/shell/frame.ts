import type { FramedPage } from '../services/application';
import { FooterView } from '../views/shell/footer';
import { HeaderView } from '../views/shell/header';

const frames = new WeakMap<FramedPage, { header: HeaderView; footer: FooterView }>();

function createFrame(page: FramedPage) {
  const created = { header: new HeaderView(), footer: new FooterView() };
  frames.set(page, created);
  page.own?.(created.header);
  page.own?.(created.footer);
  return created;
}

/** Puts header and footer around a page's content; they leave with the page. */
export function frame(page: FramedPage) {
  const { header, footer } = frames.get(page) ?? createFrame(page);
  header.render(page.headerConfig);
  footer.render();
  page.el.prepend(header.el);
  page.el.append(footer.el);
}
