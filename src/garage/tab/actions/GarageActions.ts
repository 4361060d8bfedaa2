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

/** What any card asks for; each function stays the same while the garage is shown. */
export type CardActions = {
  /** A VK person, community or page that a text names. */
  onOpenRef: (ref: string, name?: string) => void;
  onOpenImage: (addresses: string[], index: number) => void;
};

export type GarageItemActions = CardActions & {
  onSendNow: (id: string, isRetry: boolean) => void;
  onDelete: (id: string) => void;
  /** False when the change was refused, so that nothing of it may be shown. */
  onUpdate: (id: string, patch: GarageUpdate) => boolean;
  /** Opens the item's editor. */
  onPress: (item: GarageItem) => void;
  onPreview: (preview: PostPreview) => void;
  /** Opens the post that VK itself will publish for the item. */
  onOpenVkPost: (item: GarageItem) => void;
};

export type GarageListActions = GarageItemActions & {
  onLongPress: (id: string) => void;
  onToggleSelect: (id: string) => void;
  onDeleteAll: (items: GarageItem[]) => void;
  onDeleteSelected: () => void;
};

/** What the cards of posts that wait in VK ask for. */
export type VkPostActions = CardActions & {
  onApproveVkPost: (post: QueuedVkPost) => void;
  onRejectVkPost: (post: QueuedVkPost) => void;
  onDeleteVkPost: (post: QueuedVkPost) => void;
  /** Opens its editor, where a team can only read. */
  onEditVkPost: (post: QueuedVkPost) => void;
};

export type GarageActions = GarageListActions &
  VkPostActions & {
    /** A new record, for a day of the calendar or for none. */
    onCreate: (day?: string) => void;
    onOpenTrash: () => void;
  };
