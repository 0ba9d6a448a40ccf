import { openExternal } from '../device/opening';
import { isApp } from '../device/platform';

/** Hears taps: in the installed application a link to another place opens in the system's browser. */
export function openLinkOutside(event: Event) {
  const link = (event.target as Element).closest<HTMLAnchorElement>('a[href]');
  if (!isApp() || !link || event.defaultPrevented || link.getAttribute('href')?.startsWith('#')) return;
  event.preventDefault();
  openExternal(link.href);
}

/** The same for all links of an element, also those drawn later. */
export const decorateExternalHyperlinks = (element: HTMLElement) => element.addEventListener('click', openLinkOutside);
