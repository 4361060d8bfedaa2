import type { GarageItem, GarageUpdate } from '@/records/posts/garage';

export type GarageDetailProps = {
  /** The newest copy that the host has; another post needs another `key`. */
  item: GarageItem;
  onBack: () => void;
  onSave: (patch: GarageUpdate, rev: number) => Promise<GarageItem | undefined>;
  /** The revision comes in a team's garage only, as in the next two. */
  onSendNow: (id: string, rev?: number) => Promise<GarageItem | undefined>;
  onRetry: (id: string, rev?: number) => Promise<GarageItem | undefined>;
  /** Called after the user has confirmed. The host closes the editor, at once or when the post is deleted. */
  onDelete: (id: string, hard: boolean, rev?: number) => void | Promise<void>;
};
