import type { TemplateResult } from 'lit-html';
import { View } from '../../lib/view';
import type { FramedPage, HeaderConfig } from '../../services/application';

/** The base of every page: it draws its content, and the shell puts header and footer around it. */
export abstract class PageView extends View implements FramedPage {
  headerConfig: HeaderConfig = {};
  panelDisabled = false;
  preventRemoval = false;
  forbiddenHandlerAction?: 'GoBack';
  isSaving = false;
  /** What the page was opened for is done: saved again, it would be entered twice. */
  isDone = false;
  protected readonly content = document.createElement('div');

  constructor() {
    super();
    this.content.className = 'page-content';
    this.el.append(this.content);
  }

  get isBusy() {
    return this.isSaving || this.isDone;
  }

  override own<Part extends { remove(): void }>(part: Part) {
    return super.own(part);
  }

  protected override draw(content: TemplateResult) {
    super.draw(content, this.content);
  }
}
