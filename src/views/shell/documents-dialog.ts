import { html } from 'lit-html';
import type { FailedResponse } from '../../lib/http';
import type { Key } from '../../lib/record-store';
import type { DocumentCollection } from '../../models/document';
import { LocalizedStrings } from '../../nls/localized-strings';
import { application } from '../../services/application';
import { VarnBaseDialog } from '../../services/dialog';
import { fetchDocuments } from './documents';
import { documentList, documentsHeading } from './documents.tpl';
import { openDocument } from './files';

/** The documents of a call report over the page that the user works on. */
export class DocumentListDialog extends VarnBaseDialog {
  readonly id = 'pupDocuments';
  override dismissible = true;
  override deferShow = true;
  #documents?: DocumentCollection;

  constructor(private readonly options: { crid: Key }) {
    super();
    void this.loadViewData();
  }

  async loadViewData(): Promise<void> {
    try {
      this.#documents = await fetchDocuments(this.options.crid, 'Documents Dialog');
    } catch (error) {
      if ((error as FailedResponse).status !== 401) throw error;
      return application.Authenticator.authenticate(() => void this.loadViewData());
    }
    if (this.#documents) this.deferShow = false;
    else this.cancelShow();
  }

  render() {
    if (!this.#documents) return;
    this.draw(html`
      <h1 tabindex="-1">${documentsHeading()}</h1>
      ${documentList(this.#documents, document => void openDocument(document, this))}
      <div class="buttons"><button @click=${this.close}>${LocalizedStrings.MobileClient_Literals.Close}</button></div>`);
  }
}
