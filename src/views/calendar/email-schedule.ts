import dayjs from 'dayjs';
import { path } from '../../lib/address';
import { UserModel } from '../../models/user';
import { LocalizedStrings } from '../../nls/localized-strings';
import { reportButton } from '../../services/app-action-log';
import { application } from '../../services/application';
import { ask } from '../../services/ask';
import { format } from '../../services/format';
import { MessageBox } from '../../services/message-box';
import { callService } from '../../services/web-service';
import { PageView } from '../common/page';
import template from './email-schedule.tpl';

const DATE_FORMAT = 'MM/DD/YYYY';

/** Has the user's own schedule sent by mail. */
export class EmailSchedulePage extends PageView {
  override headerConfig = { title: LocalizedStrings.MobileClient_Views.EmailSchedule_Menu, mailBtn: false };
  includecurrentweek: 0 | 1 = 1;
  /** What the mail will cover, once that is known. */
  period = '';

  render() {
    this.draw(template(this));
    void this.fetchPeriod();
  }

  async fetchPeriod() {
    const { includecurrentweek } = this;
    const answer = await ask(() => callService('GET', path`emailschedule/${includecurrentweek}`), {
      objectName: 'Email Schedule',
      data: '',
      whatHappened: 'An error occurred while sending Email Schedule.',
    });
    if (!answer || includecurrentweek !== this.includecurrentweek) return;
    const { StartDate, EndDate } = answer as { StartDate: string; EndDate: string };
    const { SendScheduleEmailDialog_ScheduldeFromandToDate: text } = LocalizedStrings.MobileClient_Views;
    this.period = format(text, ...[StartDate, EndDate].map(date => dayjs(date).format(DATE_FORMAT)));
    this.draw(template(this));
  }

  toggleWeek({ target }: Event) {
    this.includecurrentweek = (target as HTMLInputElement).checked ? 1 : 0;
    void this.fetchPeriod();
  }

  async btnOK_click() {
    reportButton('EmailSchedule', 'OK');
    const body = {
      SelectionGroupNo: null,
      IncludeCopyManager: 0,
      IncludeCurrentWeek: this.includecurrentweek,
      employeeno: UserModel.get('Employee')?.id,
    };
    let isSent = false;
    const send = async () => {
      await callService('POST', 'savescheduleemail/', { body, answer: 'text' });
      isSent = true; // the answer itself is empty
    };
    await ask(send, { objectName: 'SaveScheduleEmail' });
    if (isSent) await this.#tellSent();
  }

  async #tellSent() {
    const texts = LocalizedStrings.MobileClient_Views;
    const { SendScheduleEmailDialog_EmailSent_HeaderText: header, SendScheduleEmailDialog_EmailSent_Text: text } =
      texts;
    await MessageBox.tell(header, format(text, ''), { ShowHomeButton: true });
    application.VUVeruda.navigate('#', { trigger: true });
  }
}
