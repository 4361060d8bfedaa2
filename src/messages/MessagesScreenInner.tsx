import { useRef, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { hasCommunityToken } from '@/core/api/vkProxy';
import { useActiveGroup } from '@/core/community/activeGroup';
import { findCommunity } from '@/core/community/communityIds';
import { useSettings } from '@/core/settings/settings';
import { useNavigationActions } from '@/navigation/TabNavigationContext';
import { useShowSettings } from '@/navigation/useShowSettings';
import { AppButton } from '@/ui/kit/AppButton';
import { AppText } from '@/ui/kit/AppText';
import { ScreenHeader } from '@/ui/layout/ScreenHeader';
import { EmptyState } from '@/ui/list/EmptyState';
import { SettingsLoading } from '@/ui/settings/SettingsLoading';
import { Spacing } from '@/ui/tokens';
import { ChatScreen } from './chat/ChatScreen';
import { type ConversationFilter, useConversation, useConversations } from './data/conversations';
import { openInbox } from './data/inbox';
import { toPeer } from './data/peer';
import { useKeepMessagesUnread } from './data/useKeepMessagesUnread';
import { useStoredGroupId } from './data/useStoredGroupId';
import { ConversationList } from './list/ConversationList';
import { InboxSwitches } from './list/InboxSwitches';
import { useVkLongPoll } from './live/useVkLongPoll';

type Props = {
  /** The active community by default. */
  initialGroupId?: string;
  /** Opens this conversation at once. */
  initialPeerId?: string;
  /** Increases each time that the screen is opened, for example by a notification. */
  navigationId: number;
  onBack: () => void;
};

/** The messages of one community: the list, and the conversation that is open. */
export function MessagesScreenInner({
  initialGroupId,
  initialPeerId,
  navigationId,
  onBack,
}: Props) {
  const { activeGroupId } = useActiveGroup();
  const { data: settings } = useSettings();
  const showSettings = useShowSettings();
  const asked = useStoredGroupId(initialGroupId);
  const groupId = initialGroupId ? asked : activeGroupId;
  const peerId = Number(initialPeerId);
  if (groupId && hasCommunityToken(settings, groupId)) {
    return (
      <CommunityMessages
        key={groupId}
        groupId={groupId}
        request={{
          navigationId,
          peerId: Number.isSafeInteger(peerId) && peerId > 0 ? peerId : null,
        }}
        onBack={onBack}
      />
    );
  }
  return (
    <View style={styles.fill}>
      <ScreenHeader title="Сообщения" groupId={groupId ?? undefined} onBack={onBack} />
      {groupId === undefined || !settings ? (
        <SettingsLoading />
      ) : groupId && !findCommunity(settings.groups, groupId) ? (
        <EmptyState
          title="Сообщество не подключено"
          subtitle="Подключите его в Настройки → Сообщества VK, и сообщения снова будут здесь"
          action={{
            title: 'Открыть сообщества',
            onPress: () => showSettings('settings', { focus: 'communities' }),
          }}
        />
      ) : groupId ? (
        <MissingKey groupId={groupId} />
      ) : (
        <EmptyState title="Нет сообщений" />
      )}
    </View>
  );
}

type CommunityProps = {
  groupId: string;
  request: { navigationId: number; peerId: number | null };
  onBack: () => void;
};

function CommunityMessages({ groupId, request, onBack }: CommunityProps) {
  const [inbox] = useState(() => openInbox(groupId));
  const { data: settings } = useSettings({ snapshot: true });
  const { autoReadAllowed, canAutoRead } = useKeepMessagesUnread(groupId);
  const [filter, setFilter] = useState<ConversationFilter>('all');
  const conversations = useConversations(inbox, filter);
  const [answered, setAnswered] = useState(request.navigationId);
  const [openId, setOpenId] = useState(request.peerId);
  const listPlace = useRef(0);
  if (answered !== request.navigationId) {
    setAnswered(request.navigationId);
    setOpenId(request.peerId);
  }
  useVkLongPoll(inbox, {
    groupName: findCommunity(settings?.groups, groupId)?.display_name ?? groupId,
    notifyMessages: settings?.notify_messages ?? true,
  });

  const listed = conversations.data?.items.find(({ id }) => id === openId);
  // Kept until `found` has loaded, because reading a conversation takes it out of the list of unread ones.
  const [lastListed, setLastListed] = useState(listed);
  if (listed && listed !== lastListed) setLastListed(listed);
  const { data: found } = useConversation(inbox, openId !== null && !listed ? openId : undefined);

  if (openId !== null) {
    const previous = lastListed?.id === openId ? lastListed : undefined;
    const { conversation, person } = listed ?? found ?? previous ?? {};
    return (
      <ChatScreen
        key={`${openId} ${request.navigationId}`}
        inbox={inbox}
        peer={toPeer(openId, person)}
        conversation={conversation}
        autoReadAllowed={autoReadAllowed}
        canAutoRead={canAutoRead}
        // A notification may have opened another conversation meanwhile.
        onBack={() => setOpenId((id) => (id === openId ? null : id))}
      />
    );
  }
  return (
    <View style={styles.fill}>
      <ScreenHeader title="Сообщения" groupId={groupId} onBack={onBack} />
      <ConversationList
        inbox={inbox}
        query={conversations}
        placeRef={listPlace}
        filter={filter}
        onFilter={setFilter}
        onOpen={setOpenId}
      />
    </View>
  );
}

/** Shown instead of the conversations when the community has no key. */
function MissingKey({ groupId }: { groupId: string }) {
  const { openOverlay } = useNavigationActions();
  return (
    <ScrollView keyboardShouldPersistTaps="handled">
      <InboxSwitches groupId={groupId} />
      <AppText tone="sub" centred style={styles.text}>
        Для Сообщений нужен ключ сообщества. Получить его можно на главном экране (карточка
        «Название сообщества — нет ключа») или в Настройки → Сообщества VK → сообщество → Ключ
        сообщества.
        {'\n\n'}
        Публикация постов, Гараж и другие функции работают без него — через ключ ВКонтакте.
      </AppText>
      <View style={styles.button}>
        <AppButton
          title="Добавить ключ"
          onPress={() => openOverlay('setup', { step: 'community_key', group_id: groupId })}
        />
      </View>
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  text: { margin: Spacing.lg, lineHeight: 20 },
  button: { marginHorizontal: Spacing.lg },
});
