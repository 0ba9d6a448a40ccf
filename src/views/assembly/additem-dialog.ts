import type { AssemblyItem } from '../../models/assembly-item';
import { reportButton, reportDialog } from '../../services/app-action-log';
import { VarnBaseDialog } from '../../services/dialog';
import template from './additem-dialog.tpl';
import { AssemblyItemListView } from './assemblyitem-list';
import { commitTyping } from './commit-typing';

/** Asks how many of a new item were assembled; the answer is the item, or nothing. */
export class AddAssemblyItemDialog extends VarnBaseDialog {
  readonly id = 'additem-dialog';
  readonly list: AssemblyItemListView;

  constructor(assemblyItem: AssemblyItem) {
    super();
    reportDialog('AddAssemblyItem');
    this.list = this.own(new AssemblyItemListView({ assemblyItems: [assemblyItem], displayMode: 'quantity' }));
    this.on('activate', () => this.el.querySelector('input')?.focus());
  }

  render() {
    this.list.render();
    this.draw(template(this));
  }

  accept() {
    commitTyping(this.el);
    reportButton('AddAssemblyItem', 'Add Item');
    this.dialogResult = this.list.assemblyItems[0];
    this.close();
  }
}
