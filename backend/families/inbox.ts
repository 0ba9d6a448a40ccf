import { type Message, messages } from '../data/messages.ts';
import { localTime } from '../local-time.ts';
import { type Call, collection, type Service } from '../service.ts';

const inboxOf = ({ world, user }: Call) =>
  messages(world)
    .where(message => message.RDUserNo === user.RDUserNo)
    .sort((one, other) => other.SentDate.localeCompare(one.SentDate));

const inboxItem = ({ PK, Subject, From, SentDate, ReadDate, Urgent, attachments }: Message) => ({
  PK,
  Subject,
  From,
  SentDate,
  ReadDate,
  Urgent,
  HasAttachments: attachments.length > 0,
});

export default function inbox(service: Service) {
  service.get('inbox/', call => collection(inboxOf(call).map(inboxItem)));

  service.get('unreadurgentmessages/', call => {
    const unread = inboxOf(call).filter(message => !message.ReadDate);
    return { UnreadCount: unread.length, HasUrgentMessages: unread.some(message => message.Urgent) };
  });

  service.get('message/:message', call => {
    const message = messages(call.world).need(call.number('message'));
    const { PK, Subject, From, Urgent, BodyRtf, attachments } = message;
    return { PK, Subject, From, Urgent, BodyRtf, InboxItem: inboxItem(message), MessageAttachments: attachments };
  });

  service.put<{ ReadDate?: string | null }>('inboxitem/:message', call => {
    messages(call.world).need(call.number('message')).ReadDate = localTime(call.body.ReadDate);
  });
}
