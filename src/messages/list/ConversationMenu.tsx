import Mail from 'lucide-react-native/icons/mail';
import MailOpen from 'lucide-react-native/icons/mail-open';
import Star from 'lucide-react-native/icons/star';
import Trash from 'lucide-react-native/icons/trash-2';
import { MenuSheet } from '@/ui/sheets/MenuSheet';
import { type ConversationItem, isUnread } from '../data/conversations';
import { useCleared, useConversationWrites } from '../data/conversationWrites';
import type { Inbox } from '../data/inbox';
import { toPeer } from '../data/peer';

type Props = { inbox: Inbox; item: ConversationItem | null; onClose: () => void };

/** What can be done with a conversation without opening it. */
export function ConversationMenu({ inbox, item, onClose }: Props) {
  const writes = useConversationWrites(inbox);
  const cleared = useCleared(inbox);
  return (
    <MenuSheet
      value={item}
      actions={({ id, person, conversation, last_message }) => {
        const peer = toPeer(id, person);
        const { important } = conversation;
        const isNew = isUnread(conversation);
        return [
          isNew
            ? {
                label: 'Отметить прочитанным',
                icon: MailOpen,
                onPress: () => void writes.markRead(peer),
              }
            : {
                label: 'Отметить непрочитанным',
                icon: Mail,
                onPress: () => void writes.markUnread(peer),
              },
          {
            label: important ? 'Убрать из важных' : 'Добавить в "Важные"',
            icon: Star,
            onPress: () => void writes.markImportant(peer, !important),
          },
          {
            label: 'Очистить историю',
            icon: Trash,
            isDestructive: true,
            disabled: cleared.includes(id),
            question: {
              title: 'Очистить историю',
              message: 'Вся переписка будет удалена. Это действие нельзя отменить.',
              yes: 'Очистить',
            },
            onPress: () => void writes.clearHistory(peer, last_message?.id),
          },
        ];
      }}
      onClose={onClose}
    />
  );
}
