import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { ChatList, type ChatListHandle } from '@/chat/ChatList';
import { useActiveGroup } from '@/core/community/activeGroup';
import { tellError } from '@/core/errors/tellError';
import { toast } from '@/core/toast';
import { useStableCallbacks } from '@/core/useStableCallbacks';
import { useBan } from '@/guard/data/bans';
import { confirmBan } from '@/guard/data/banTerms';
import { isGroupChat, type VkMessage } from '@/records/vk/vk';
import { useOpenVkEntity } from '@/text/links/useOpenVkEntity';
import { ImageViewer } from '@/ui/ImageViewer';
import { useIsInFront } from '@/ui/layout/BackHandlerScope';
import { KeyboardScreen } from '@/ui/layout/KeyboardScreen';
import { OpenedPage } from '@/ui/layout/OpenedPage';
import { UnderLayer } from '@/ui/layout/UnderLayer';
import { useImageViewer } from '@/ui/useImageViewer';
import { useNow } from '@/ui/useNow';
import { NO_AUTHORS } from '@/vk/authors';
import { MessageBubble } from '../bubble/MessageBubble';
import type { ConversationItem } from '../data/conversations';
import { useClearing, useConversationWrites } from '../data/conversationWrites';
import { getNewestId, useMessageHistory } from '../data/history';
import type { Inbox } from '../data/inbox';
import type { Peer } from '../data/peer';
import { useKeyRemedy } from '../useKeyRemedy';
import { ChatAttachmentsScreen } from './ChatAttachmentsScreen';
import { ChatHeader } from './ChatHeader';
import { ChatMenu } from './ChatMenu';
import { ChatSearchBar } from './ChatSearchBar';
import { findDayLabels } from './chatDates';
import { MessageActionSheet } from './MessageActionSheet';
import { MessageInput } from './MessageInput';
import { useAutomaticMessageRead } from './useAutomaticMessageRead';
import { useMessageHandOff } from './useMessageHandOff';

type Props = {
  inbox: Inbox;
  peer: Peer;
  /** VK's record of the conversation; undefined while it is loading. */
  conversation: ConversationItem['conversation'] | undefined;
  /** Whether messages are marked read when they are seen. `canAutoRead` returns the current value. */
  autoReadAllowed: boolean;
  canAutoRead: () => boolean;
  onBack: () => void;
};

/** A conversation of the community. It needs a `key`, so that each conversation has a screen of its own. */
export function ChatScreen({
  inbox,
  peer,
  conversation,
  autoReadAllowed,
  canAutoRead,
  onBack,
}: Props) {
  const peerId = peer.id;
  const isGroup = isGroupChat(peerId);
  const list = useRef<ChatListHandle>(null);
  const history = useMessageHistory(inbox, peerId);
  const { messages = [], authors = NO_AUTHORS } = history.data ?? {};
  const writes = useConversationWrites(inbox);
  const isClearing = useClearing(inbox).includes(peerId);
  const ban = useBan(inbox.groupId);
  const findRemedy = useKeyRemedy(inbox.groupId);
  const { nameIfElsewhere } = useActiveGroup();
  const viewer = useImageViewer();
  const { openOwner, openRef } = useOpenVkEntity();
  const isInFront = useIsInFront();
  const now = useNow();
  const [view, setView] = useState<'chat' | 'attachments' | 'search'>('chat');
  const [chosen, setChosen] = useState<VkMessage | null>(null);
  const [seenId, setSeenId] = useState(0);
  const [pendingStar, setPendingStar] = useState<boolean>();
  const handOff = useMessageHandOff(inbox, authors);

  useAutomaticMessageRead(inbox, {
    peerId,
    seenId,
    allowed: autoReadAllowed && view === 'chat' && isInFront && !viewer.shown.visible,
    canAutoRead,
  });
  const presses = useStableCallbacks({
    onOpenImage: (address: string) => viewer.open([address]),
    onOpenRef: (ref: string, name?: string) => void openRef(ref, name),
    onActions: (message: VkMessage) => setChosen(message),
  });

  const isImportant = pendingStar ?? conversation?.important ?? false;
  async function markImportant(next: boolean) {
    if (pendingStar !== undefined) return;
    setPendingStar(next);
    await writes.markImportant(peer, next);
    setPendingStar(undefined);
  }

  async function block() {
    if (!(await confirmBan('forever'))) return;
    try {
      const term = await ban({ ownerId: peerId, term: 'forever' });
      toast.success(nameIfElsewhere(`Блокировка ${term}: ${peer.name}`, inbox.groupId));
      onBack();
    } catch (error) {
      tellError(error, `Блокировка не удалась: ${peer.name}`);
    }
  }

  const closeView = () => setView('chat');
  const openPeer = () => openOwner(peerId, peer.name, peer.photo);
  const dayLabels = findDayLabels(messages, now);
  const readUntil = conversation?.out_read ?? 0;
  return (
    <View style={styles.fill}>
      <UnderLayer isCovered={view !== 'chat'} style={styles.fill}>
        <KeyboardScreen endsInBar style={styles.fill}>
          <ChatHeader
            peer={peer}
            isImportant={isImportant}
            isClearing={isClearing}
            onOpenPeer={isGroup ? undefined : openPeer}
            onBack={onBack}
          >
            <ChatMenu
              isGroup={isGroup}
              isClearing={isClearing}
              isImportant={isImportant}
              onMarkImportant={(next) => void markImportant(next)}
              onShowAttachments={() => setView('attachments')}
              onShowSearch={() => setView('search')}
              onClearHistory={() =>
                void writes.clearHistory(peer, messages[0]?.id).then((isDone) => {
                  if (isDone) onBack();
                })
              }
              onBlock={() => void block()}
              onOpenPeer={openPeer}
            />
          </ChatHeader>
          <ChatList
            ref={list}
            query={history}
            items={messages}
            keyExtractor={({ id }) => String(id)}
            extraData={[readUntil, dayLabels]}
            renderItem={({ item }) => (
              <MessageBubble
                message={item}
                isRead={isGroup ? undefined : item.id <= readUntil}
                authors={authors}
                dateLabel={dayLabels.get(item.id)}
                presses={presses}
              />
            )}
            empty={{ title: 'Нет сообщений' }}
            findRemedy={findRemedy}
            onInView={(shown) => {
              const incoming = shown.filter(({ out }) => out === 0).map(({ id }) => id);
              setSeenId((seen) => Math.max(seen, ...incoming));
            }}
          />
          <MessageInput
            inbox={inbox}
            peerId={peerId}
            name={peer.name}
            newestOwnId={getNewestId(messages, 1)}
            onSent={() => list.current?.scrollToNewest()}
          />
          <MessageActionSheet
            message={chosen}
            onToGarage={(message) => void handOff.toGarage(message)}
            onToCreativity={handOff.toCreativity}
            onClose={() => setChosen(null)}
          />
          <ImageViewer {...viewer.shown} />
        </KeyboardScreen>
      </UnderLayer>
      {view !== 'chat' && (
        <OpenedPage>
          {view === 'attachments' ? (
            <ChatAttachmentsScreen inbox={inbox} peerId={peerId} onBack={closeView} />
          ) : (
            <ChatSearchBar inbox={inbox} peerId={peerId} onClose={closeView} />
          )}
        </OpenedPage>
      )}
    </View>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
