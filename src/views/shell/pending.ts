import { PageView } from '../common/page';
import template from './pending.tpl';

/** Says that a page is still to come. */
export class PendingPage extends PageView {
  constructor(readonly name: string) {
    super();
    this.headerConfig = { backBtn: true };
  }

  render() {
    this.draw(template(this));
  }
}
