import { html } from 'lit-html';
import type { DocumentCollection, DocumentModel } from '../../models/document';
import { LocalizedStrings } from '../../nls/localized-strings';
import { fileRow } from './file-row.tpl';

/** The documents of a call report, or that there are none; the same on the page and in the popup. */
export const documentList = (documents: DocumentCollection, open: (document: DocumentModel) => void) =>
  documents.length
    ? html`<div class="card rows">${documents.models.map(each => fileRow(each, each.get('FileNameExt'), () => open(each)))}</div>`
    : html`<p>${LocalizedStrings.MobileClient_Views.DocListView_NoDocs}</p>`;

export const documentsHeading = () =>
  LocalizedStrings['Strings_Kelterra.Controls.Silverlight'].dlg_Document_hdrDocumentsText;
