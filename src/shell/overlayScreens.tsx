import type { ReactNode } from 'react';
import { OrdReportsScreen } from '@/ads/OrdReportsScreen';
import { BirthdayScreen } from '@/birthday/BirthdayScreen';
import { WallPostOverlay } from '@/comments/thread/WallPostOverlay';
import { ConnectBoundary } from '@/connect/ConnectBoundary';
import { ConnectFlow } from '@/connect/ConnectFlow';
import { CoverEditorScreen } from '@/cover/CoverEditorScreen';
import { VkEntityScreen } from '@/feed/vkEntity/VkEntityScreen';
import { CommentGuardScreen } from '@/guard/CommentGuardScreen';
import { ShortcutCreateOverlay } from '@/home/shortcuts/ShortcutCreateOverlay';
import { MessagesScreenInner } from '@/messages/MessagesScreenInner';
import type { OverlayKey, OverlayPayloads } from '@/navigation/overlayKeys';
import type { VkEntityParams } from '@/navigation/TabNavigationContext';
import { AdminOrderScreen } from '@/parsers/store/AdminOrderScreen';
import { AdminOrdersScreen } from '@/parsers/store/AdminOrdersScreen';
import { OrderChatScreen } from '@/parsers/store/OrderChatScreen';
import { ParserStoreScreen } from '@/parsers/store/ParserStoreScreen';
import { ReachCalculatorScreen } from '@/reach/calculator/ReachCalculatorScreen';
import { NarodmonSettingsScreen } from '@/settings/narodmon/NarodmonSettingsScreen';
import { StatsScreen } from '@/stats/StatsScreen';
import { PinnedPostScreen } from '@/wall/pinned/PinnedPostScreen';

type OverlayScreenProps<Key extends OverlayKey> = {
  payload: OverlayPayloads[Key] | undefined;
  navigationId: number;
  onBack: () => void;
};

/** A screen that needs a payload renders nothing without it. */
export const overlayScreens: {
  [Key in OverlayKey]: (props: OverlayScreenProps<Key>) => ReactNode;
} = {
  pinned_post: ({ onBack }) => (
    <ConnectBoundary title="Закреп" onBack={onBack}>
      <PinnedPostScreen onBack={onBack} />
    </ConnectBoundary>
  ),
  cover_editor: ({ onBack }) => (
    <ConnectBoundary title="Обложка" onBack={onBack}>
      <CoverEditorScreen onBack={onBack} />
    </ConnectBoundary>
  ),
  stats: ({ onBack }) => (
    <ConnectBoundary title="Статистика" onBack={onBack}>
      <StatsScreen onBack={onBack} />
    </ConnectBoundary>
  ),
  messages: ({ payload, navigationId, onBack }) => (
    <ConnectBoundary title="Сообщения" onBack={onBack}>
      <MessagesScreenInner
        initialGroupId={payload?.group_id}
        initialPeerId={payload?.peer_id}
        navigationId={navigationId}
        onBack={onBack}
      />
    </ConnectBoundary>
  ),
  narodmon: ({ onBack }) => <NarodmonSettingsScreen onBack={onBack} />,
  reach_calculator: ({ onBack }) => <ReachCalculatorScreen onBack={onBack} />,
  parser_store: ({ onBack }) => <ParserStoreScreen onBack={onBack} />,
  order_chat: ({ payload, onBack }) =>
    payload?.order_id && (
      <OrderChatScreen key={payload.order_id} orderId={payload.order_id} onBack={onBack} />
    ),
  admin_orders: ({ onBack }) => <AdminOrdersScreen onBack={onBack} />,
  admin_order: ({ payload, onBack }) =>
    payload?.order_id && (
      <AdminOrderScreen key={payload.order_id} orderId={payload.order_id} onBack={onBack} />
    ),
  ord_reports: ({ onBack }) => <OrdReportsScreen onBack={onBack} />,
  comment_guard: ({ payload, navigationId, onBack }) => (
    <CommentGuardScreen
      // Each opening has its own community and tab.
      key={navigationId}
      groupId={payload?.group_id}
      initialTab={payload?.tab}
      onBack={onBack}
    />
  ),
  birthday: ({ payload, navigationId, onBack }) => (
    // Each opening has its own community.
    <BirthdayScreen key={navigationId} groupId={payload?.group_id} onBack={onBack} />
  ),
  wall_post: ({ payload, onBack }) =>
    payload?.vk_post_id && (
      <WallPostOverlay key={payload.vk_post_id} vkPostId={payload.vk_post_id} onBack={onBack} />
    ),
  shortcut_create: ({ onBack }) => <ShortcutCreateOverlay onBack={onBack} />,
  setup: ({ payload, onBack }) => (
    <ConnectFlow
      startStep={payload?.step ?? 'community_key'}
      onlyGroupId={payload?.group_id}
      onComplete={onBack}
    />
  ),
};

/** A VK page or profile. Shown over the open overlay and over the VK page that led to it. */
export function VkEntityLayerScreen({
  params: { owner_id, name, avatar },
  onBack,
}: {
  params: VkEntityParams;
  onBack: () => void;
}) {
  return (
    <VkEntityScreen
      ownerId={Number(owner_id)}
      initialName={name}
      initialAvatarUrl={avatar}
      onBack={onBack}
    />
  );
}
