import { html, nothing } from 'lit-html';
import { bind } from '../../lib/bind';
import { LocalizedStrings } from '../../nls/localized-strings';
import type { EditBoxView } from './editbox';

export default (box: EditBoxView) => {
  const { Edit, OK, Cancel } = LocalizedStrings.MobileClient_Literals;
  const { Attribute, MaxValueOrLen } = box.edited.attributes;
  return html`
    <h1 tabindex="-1">${Edit} ${Attribute}</h1>
    <label class="field">
      ${Attribute}
      <input maxlength=${MaxValueOrLen || nothing} ${bind(box.edited, 'ValueString')}>
    </label>
    <div class="buttons">
      <button class="main" @click=${box.accept}>${OK}</button>
      <button @click=${box.cancel}>${Cancel}</button>
    </div>`;
};
