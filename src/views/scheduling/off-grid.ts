import { AppModel } from '../../models/app';
import { LocalizedStrings } from '../../nls/localized-strings';
import { format } from '../../services/format';
import { MessageBox } from '../../services/message-box';

/** The firm plans with steps of so many minutes, and the time lies between two. */
export function tellOffGrid() {
  const { CallreportViewValidate_BeginTimeViolatesTimeInterval: text } = LocalizedStrings.MobileClient_Views;
  const header = LocalizedStrings.MobileClient_Literals.ValidationErrors;
  return MessageBox.tell(header, format(text, AppModel.get('TimeInterval')));
}
