import type { GarageItem, GarageUpdate } from '@/records/posts/garage';
import type { PostAttachment } from '@/records/posts/postFields';
import type { QueuedVkPost } from '@/records/posts/vkQueue';

/** What the post preview shows. */
export type PostPreview = {
  text: string;
  attachments: PostAttachment[];
  groupName: string;
  scheduledAt: string | null;
  vkPostId: string | null;
  sourceUrl: string | null;
};

/** Handlers for any card. They are stable, so they never cause a render. */
type CardActions = {
  /** A VK person, community or page that a text names. */
  onOpenRef: (ref: string, name?: string) => void;
  onOpenImage: (addresses: string[], index: number) => void;
};

export type GarageItemActions = CardActions & {
  onSendNow: (id: string, isRetry: boolean) => void;
  onDelete: (id: string) => void;
  /** False if the change isn't allowed: then the card must not show it. */
  onUpdate: (id: string, patch: GarageUpdate) => boolean;
  /** Opens the item's editor. */
  onPress: (item: GarageItem) => void;
  onPreview: (preview: PostPreview) => void;
  /** Opens the post in VK's queue that the item mirrors. */
  onOpenVkPost: (item: GarageItem) => void;
};

type GarageListActions = GarageItemActions & {
  onLongPress: (id: string) => void;
  onToggleSelect: (id: string) => void;
  onDeleteAll: (items: GarageItem[]) => void;
  onDeleteSelected: () => void;
};

/** Handlers for the cards of posts in VK's queues. */
type VkPostActions = CardActions & {
  onApproveVkPost: (post: QueuedVkPost) => void;
  onRejectVkPost: (post: QueuedVkPost) => void;
  onDeleteVkPost: (post: QueuedVkPost) => void;
  /** Opens its editor, read-only in a team's garage. */
  onEditVkPost: (post: QueuedVkPost) => void;
};

export type GarageActions = GarageListActions &
  VkPostActions & {
    /** Opens the composer, from the calendar with a day. */
    onCreate: (day?: string) => void;
    /** Opens the composer for the community that was chosen for the new post; by default for the active one. */
    onAssign: (groupId?: string) => void;
    onOpenTrash: () => void;
  };
