import { PageView } from '../common/page';
import template from './invalid-location.tpl';

/** Answers a link that leads nowhere. */
export class InvalidLocationPage extends PageView {
  render() {
    this.draw(template());
  }
}
