import type { GarageItem } from '@/records/posts/garage';

export type GarageDetailProps = {
  /** The newest copy that the host has; another post needs another `key`. */
  item: GarageItem;
  onBack: () => void;
  /** Called after the user has confirmed. The host closes the editor, at once or when the post is deleted. */
  onDelete: (id: string, hard: boolean, rev?: number) => void | Promise<void>;
};
