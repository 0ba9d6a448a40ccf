import type { View } from '../../lib/view';
import { application, type FramedPage, type HeaderConfig } from '../../services/application';
import { displayComingSoonMessage } from '../../services/coming-soon';
import { PendingPage } from './pending';

type ComingPage = new (options?: object) => FramedPage & View;

/** Stands in for the module of a page that is still to come: its class under its own name, and its loader. */
export async function coming<Name extends string>(name: Name, headerConfig: HeaderConfig = { backBtn: true }) {
  const Page = class extends PendingPage {
    override headerConfig = headerConfig;
    constructor() {
      super(name);
    }
  };
  const getLoadData = async () => {
    application.VUVeruda.changePage(new Page());
    return undefined;
  };
  return { [name]: Page, getLoadData } as unknown as Record<Name, ComingPage> & { getLoadData: typeof getLoadData };
}

/** The same for a popup that a link from outside opens. */
export class ComingDialog {
  constructor({ callback, deeplinkcallback = callback }: ComingDialogOptions) {
    setTimeout(() => deeplinkcallback?.('ok'));
  }

  show() {
    void displayComingSoonMessage();
  }
}

interface ComingDialogOptions {
  callback?(answer: string): void;
  deeplinkcallback?(answer: string): void;
  [own: string]: unknown;
}
