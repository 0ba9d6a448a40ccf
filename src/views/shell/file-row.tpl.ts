import { html } from 'lit-html';
import type { DocumentModel } from '../../models/document';
import type { AttachmentModel } from '../../models/inbox';
import { icon } from '../common/icon';

/** A file, with what is known of it, or a link with its address. */
export function fileRow(file: AttachmentModel | DocumentModel, detail: string, open: () => void) {
  const { Title, FileNameExt, URL } = file.attributes;
  return html`
    <button class="row" @click=${open}>
      ${icon(FileNameExt ? 'file' : 'link')}
      <span class="grow">${Title} <small class="soft">(${FileNameExt ? detail : URL})</small></span>
      ${icon('next')}
    </button>`;
}
