import { Pages } from '../lib/pages';
import { Popups } from '../lib/popups';

/** The one screen: its pages, and the popups over them. */
export const pages = new Pages();
export const popups = new Popups(pages);
