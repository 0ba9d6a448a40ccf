import type { View } from '../../lib/view';
import { application, type FramedPage, type HeaderConfig } from '../../services/application';
import { VarnBaseDialog } from '../../services/dialog';
import { PendingPage } from './pending';
import template from './pending.tpl';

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

interface ComingDialogOptions {
  callback?(answer: string): void;
  deeplinkcallback?(answer: string): void;
  [own: string]: unknown;
}

/** The same for a popup. */
export async function comingDialog<Name extends string>(name: Name) {
  const Dialog = class extends VarnBaseDialog {
    readonly id = name;
    constructor({ callback, deeplinkcallback = callback }: ComingDialogOptions) {
      super();
      deeplinkcallback?.('ok');
    }
    render() {
      this.draw(template({ name }));
    }
  };
  return { [name]: Dialog } as Record<Name, typeof Dialog>;
}
