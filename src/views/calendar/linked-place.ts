import { application } from '../../services/application';

/**
 * Once the day or tab of a link is on screen, a way back leads to where the user has gone since. Only the number stays
 * in the address: it tells whose calendar this is.
 */
export function forgetLinkedPlace(link: string) {
  const [page, query] = link.split('?');
  if (query === undefined || location.hash !== link) return; // the user may be on the way elsewhere
  const [owner = ''] = query.match(/\b(employee|store)no=-?\d+/i) ?? [];
  application.VUVeruda.navigate(`${page}?${owner}`, { replace: true });
}
