import { openExternal } from '../device/opening';
import { isApp } from '../device/platform';

function openOutside(event: MouseEvent) {
  const link = (event.target as Element).closest<HTMLAnchorElement>('a[href]');
  if (!link || event.defaultPrevented || link.getAttribute('href')?.startsWith('#')) return;
  event.preventDefault();
  openExternal(link.href);
}

/** In the installed application links to other places open in the system's browser; also those drawn later. */
export function decorateExternalHyperlinks(element: HTMLElement) {
  if (isApp()) element.addEventListener('click', openOutside);
}
