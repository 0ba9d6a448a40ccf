import DOMPurify from 'dompurify';
import { unsafeHTML } from 'lit-html/directives/unsafe-html.js';

const ALLOWED_STYLES = /^(color|background-color|font|font-(family|size|style|weight)|text-(align|decoration))$/;

const purifier = DOMPurify(window);

/** Keeps colour, font and alignment, so that a text cannot cover the page or load anything. */
function cleanStyle(element: Element) {
  if (!(element instanceof HTMLElement) || !element.hasAttribute('style')) return;
  const { style } = element;
  const kept = [...style]
    .filter(name => ALLOWED_STYLES.test(name) && !/url\(|initial/.test(style.getPropertyValue(name)))
    .map(name => `${name}: ${style.getPropertyValue(name)}`);
  if (kept.length) element.setAttribute('style', kept.join('; '));
  else element.removeAttribute('style');
}

const isAllowedImage = (source: string) => /^(https?:|data:image\/)/i.test(source);

purifier.addHook('afterSanitizeAttributes', element => {
  cleanStyle(element);
  const source = element.getAttribute('src');
  if (source !== null && !isAllowedImage(source)) element.removeAttribute('src');
  if (/^(https?:|\/\/)/i.test(element.getAttribute('href') ?? '')) {
    element.setAttribute('target', '_blank');
    element.setAttribute('rel', 'noopener noreferrer');
  }
});

/** Text formatting, lists, tables, images and links; everything that runs, loads or sends is dropped. */
export function cleanMarkup(text: unknown): string {
  return purifier.sanitize(String(text ?? ''), {
    ALLOWED_TAGS:
      'a abbr b big blockquote br center code dd div dl dt em font h1 h2 h3 h4 h5 h6 hr i img li ol p pre s small span strike strong sub sup table tbody td tfoot th thead tr u ul'.split(
        ' ',
      ),
    ALLOWED_ATTR: 'href src alt title width height colspan rowspan style'.split(' '),
    ALLOWED_URI_REGEXP: /^(https?:|mailto:|tel:|#|data:image\/)/i,
    ALLOW_DATA_ATTR: false,
    ALLOW_ARIA_ATTR: false,
  });
}

/** Shows a text that may hold markup, in a template: `<p>${markup(message.Message)}</p>`. */
export function markup(text: unknown) {
  const isPlain = !/[<&]/.test(String(text)); // long lists show many, and parsing takes its time
  return isPlain ? (text ?? '') : unsafeHTML(cleanMarkup(text));
}

const ESCAPES: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;', "'": '&#39;' };

/** For a value from outside that is filled into a text shown as markup. */
export const escapeMarkup = (value: unknown) => String(value ?? '').replace(/[&<>"']/g, sign => ESCAPES[sign]);

/** Line ends of a plain text become breaks. */
export const withBreaks = (text: string) => text.replace(/\r\n|\r|\n/g, '<br/>');
