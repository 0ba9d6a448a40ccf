import { LocalizedStrings } from '../nls/localized-strings';
import { MessageBox } from './message-box';

export function displayComingSoonMessage() {
  const { ComingSoon_Title_Msg, ComingSoon_Content_Msg } = LocalizedStrings.MobileClient_Literals;
  return MessageBox.tell(ComingSoon_Title_Msg, ComingSoon_Content_Msg);
}
