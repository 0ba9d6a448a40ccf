import { clock } from '../../lib/clock';
import { connection } from '../../lib/connection';
import type { EmployeeModel } from '../../models/employee';
import { timeTexts } from '../../nls/localized-strings';
import { PageView } from '../common/page';
import './employeestats.css';
import template from './employeestats-page.tpl';

/** The user's own statistics, as a picture that the web service draws. */
export class StatsPage extends PageView {
  override headerConfig = {
    title: timeTexts().MyCalendar_tabItemStatsText,
    mailBtn: false,
  };
  readonly model?: EmployeeModel;
  /** Never an older picture; the service expects the "/" at the very end. */
  readonly imageAddress = `${connection.serviceRoot}stats?unq=${clock.now().getTime()}/`;
  isImageMissing = false;

  constructor({ model }: { model?: EmployeeModel }) {
    super();
    this.model = model;
  }

  render() {
    this.draw(template(this));
  }

  onError() {
    this.isImageMissing = true;
    this.render();
  }
}
