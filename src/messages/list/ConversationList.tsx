import Mail from 'lucide-react-native/icons/mail';
import MailOpen from 'lucide-react-native/icons/mail-open';
import Star from 'lucide-react-native/icons/star';
import Trash from 'lucide-react-native/icons/trash-2';
import { type RefObject, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { ChipChoice } from '@/ui/kit/ChipChoice';
import { QueryList } from '@/ui/list/QueryList';
import { MenuSheet } from '@/ui/sheets/MenuSheet';
import { Spacing } from '@/ui/tokens';
import { useNow } from '@/ui/useNow';
import {
  type ConversationFilter,
  type ConversationItem,
  isUnread,
  type useConversations,
} from '../data/conversations';
import { useClearing, useConversationWrites } from '../data/conversationWrites';
import type { Inbox } from '../data/inbox';
import { toPeer } from '../data/peer';
import { useKeyRemedy } from '../useKeyRemedy';
import { ConversationCard } from './ConversationCard';
import { InboxSwitches } from './InboxSwitches';

const FILTERS: { value: ConversationFilter; label: string }[] = [
  { value: 'all', label: 'Все' },
  { value: 'unread', label: 'Непрочитанные' },
  { value: 'important', label: 'Важные' },
  { value: 'unanswered', label: 'Неотвеченные' },
];

type Props = {
  inbox: Inbox;
  query: ReturnType<typeof useConversations>;
  placeRef: RefObject<number>;
  filter: ConversationFilter;
  onFilter: (filter: ConversationFilter) => void;
  onOpen: (peerId: number) => void;
};

/** The conversations of a community. */
export function ConversationList({ inbox, query, placeRef, filter, onFilter, onOpen }: Props) {
  const now = useNow();
  const findRemedy = useKeyRemedy(inbox.groupId);
  const clearing = useClearing(inbox);
  const [chosen, setChosen] = useState<ConversationItem | null>(null);
  const items = query.data?.items ?? [];
  return (
    <>
      <QueryList
        query={query}
        items={items}
        order={filter}
        placeRef={placeRef}
        keyExtractor={({ conversation }) => String(conversation.peer.id)}
        extraData={[now, clearing]}
        renderItem={({ item }) => (
          <ConversationCard
            item={item}
            peer={toPeer(item.id, item.person)}
            now={now}
            isClearing={clearing.includes(item.id)}
            onPress={onOpen}
            onMenu={setChosen}
          />
        )}
        findRemedy={findRemedy}
        hasOwnHeader
        header={
          <>
            <InboxSwitches groupId={inbox.groupId} />
            <View style={styles.filters}>
              <ChipChoice options={FILTERS} chosen={filter} onChoose={onFilter} inOneLine />
            </View>
          </>
        }
        empty={{ title: 'Нет сообщений' }}
      />
      <ConversationMenu inbox={inbox} item={chosen} onClose={() => setChosen(null)} />
    </>
  );
}

type ConversationMenuProps = { inbox: Inbox; item: ConversationItem | null; onClose: () => void };

/** What can be done with a conversation without opening it. */
function ConversationMenu({ inbox, item, onClose }: ConversationMenuProps) {
  const writes = useConversationWrites(inbox);
  const clearing = useClearing(inbox);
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
            disabled: clearing.includes(id),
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

const styles = StyleSheet.create({
  filters: { paddingHorizontal: Spacing.lg, paddingVertical: Spacing.sm },
});
