import { type RefObject, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { ChipChoice } from '@/ui/kit/ChipChoice';
import { QueryList } from '@/ui/list/QueryList';
import { Spacing } from '@/ui/tokens';
import { useNow } from '@/ui/useNow';
import type { ConversationFilter, ConversationItem, useConversations } from '../data/conversations';
import { useCleared } from '../data/conversationWrites';
import type { Inbox } from '../data/inbox';
import { toPeer } from '../data/peer';
import { useKeyRemedy } from '../useKeyRemedy';
import { ConversationCard } from './ConversationCard';
import { ConversationMenu } from './ConversationMenu';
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
  const cleared = useCleared(inbox);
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
        extraData={[now, cleared]}
        renderItem={({ item }) => (
          <ConversationCard
            item={item}
            peer={toPeer(item.id, item.person)}
            now={now}
            isCleared={cleared.includes(item.id)}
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

const styles = StyleSheet.create({
  filters: { paddingHorizontal: Spacing.lg, paddingVertical: Spacing.sm },
});
