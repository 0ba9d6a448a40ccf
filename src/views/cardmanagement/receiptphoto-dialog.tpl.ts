import { html, nothing, svg } from 'lit-html';
import { LocalizedStrings } from '../../nls/localized-strings';
import { outline } from './crop';
import type { ReceiptPhotoDialog } from './receiptphoto-dialog';

/** Drawn in pixels of the photo, and stretched with it. */
function drawing({ cropPoints, photoSize: { width, height } }: ReceiptPhotoDialog) {
  const points = outline(cropPoints).map(point => point.join(','));
  const handles = cropPoints.map(
    ([x, y]) => html`<span class="handle" style=${`left: ${(x / width) * 100}%; top: ${(y / height) * 100}%`}></span>`,
  );
  return html`
    <svg viewBox=${`0 0 ${width} ${height}`} preserveAspectRatio="none" aria-hidden="true">
      ${svg`<polygon points=${points.join(' ')} vector-effect="non-scaling-stroke"></polygon>`}
    </svg>
    ${handles}`;
}

export default (dialog: ReceiptPhotoDialog) => {
  const { OK, Cancel } = LocalizedStrings.MobileClient_Literals;
  return html`
    <h1 tabindex="-1">${LocalizedStrings.MobileClient_Views.ReceiptPhotoDialog_HeaderText}</h1>
    <div class="photo" @pointerdown=${dialog.grab} @pointermove=${dialog.drag} @pointerup=${dialog.drop}
      @pointercancel=${dialog.drop} @pointerleave=${dialog.drop}>
      <img src=${dialog.source} alt="" draggable="false" @load=${dialog.placeCorners}>
      ${dialog.cropPoints.length ? drawing(dialog) : nothing}
    </div>
    <div class="buttons side-by-side">
      <button class="main" @click=${dialog.crop}>${OK}</button>
      <button @click=${dialog.close}>${Cancel}</button>
    </div>`;
};
