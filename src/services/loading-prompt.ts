import { html, render } from 'lit-html';
import { LocalizedStrings } from '../nls/localized-strings';

let overlay: HTMLElement | undefined;

/** Dims the page and says what it waits for. One hide ends any number of shows, so it never serves as a lock. */
export function showLoadingPrompt(message = '', progress = '') {
  if (!overlay) {
    overlay = document.createElement('div');
    overlay.className = 'loading-prompt';
    overlay.popover = 'manual'; // above the popups too
    overlay.setAttribute('role', 'status');
  }
  const text = message || LocalizedStrings.MobileClient_Literals.Loading;
  render(
    html`<p><span class="spinner"></span><strong>${text}</strong>${progress && html`<span>${progress}</span>`}</p>`,
    overlay,
  );
  if (!overlay.isConnected) document.body.append(overlay);
  overlay.showPopover();
}

export function hideLoadingPrompt() {
  overlay?.remove();
}
