import { View } from '../../lib/view';
import { AppModel } from '../../models/app';
import { decorateExternalHyperlinks } from '../../services/links';
import template from './footer.tpl';

/** The end of every page: whose product this is, and its version. */
export class FooterView extends View {
  constructor() {
    super(document.createElement('aside'));
    this.el.className = 'appFooter';
    decorateExternalHyperlinks(this.el);
  }

  render() {
    this.draw(template({ version: AppModel.get('Version') }));
  }
}
