import { html } from 'lit-html';
import { sameKey } from '../../lib/address';
import { connection } from '../../lib/connection';
import type { Key } from '../../lib/record-store';
import { DocumentCollection } from '../../models/document';
import { LocalizedStrings } from '../../nls/localized-strings';
import { load } from '../../services/load';
import { PageView } from '../common/page';
import { documentList, documentsHeading } from './documents.tpl';
import { openDocument } from './files';

/** The local store holds the documents of all call reports; instructions come first. */
function chooseStored(all: DocumentCollection, crid: Key) {
  const own = all.models.filter(each => sameKey(each.get('crid'), crid));
  const isInstruction = (each: (typeof own)[number]) => each.get('IsJobInstructions') === true;
  const others = own.filter(each => !isInstruction(each)).sort((a, b) => a.get('PK') - b.get('PK'));
  return new DocumentCollection([...own.filter(isInstruction), ...others], all.options);
}

/** The documents of a call report; nothing when they cannot be had and the user has been told. */
export async function fetchDocuments(crid: Key, objectName: string) {
  const online = connection.isOnline();
  const documents = new DocumentCollection([], { online, crid });
  const answer = await load(() => documents.fetch(), {
    objectName,
    data: `Callreport: ${crid}`,
    whatHappened: 'An error occurred while fetching Documents.',
  });
  if (!answer) return undefined;
  return online ? documents : chooseStored(documents, crid);
}

export async function getLoadData({ crid }: { crid: Key }) {
  const model = await fetchDocuments(crid, 'Documents (documents)');
  return model && { model };
}

interface DocumentListOptions {
  StoreJobNo: Key;
  collection: DocumentCollection;
  /** "0" for a page that is left by going back. */
  allowNav?: string;
}

export class DocumentListPage extends PageView {
  readonly #documents: DocumentCollection;

  constructor({ collection, allowNav }: DocumentListOptions) {
    super();
    this.#documents = collection;
    const isFree = Number(allowNav ?? 0) !== 0;
    this.headerConfig = { title: documentsHeading(), backBtn: !isFree, menuBtn: isFree, mailBtn: isFree };
  }

  render() {
    this.draw(html`
      <main>
        ${documentList(this.#documents, document => void openDocument(document))}
      </main>
      <footer class="actions">
        <button class="back">${LocalizedStrings.MobileClient_Literals.Back}</button>
      </footer>`);
  }
}
