import type { GarageItem } from '@/records/posts/garage';
import type { QueuedVkPost } from '@/records/posts/vkQueue';
import type { GarageSectionId } from './garageSections';

export type SectionHeaderRow = {
  type: 'section-header';
  key: string;
  sectionId: GarageSectionId;
  title: string;
  count: number;
  /** Not all pages are loaded, so the section may hold more. */
  isPartial: boolean;
  dotColor: string;
  accentBadge?: boolean;
  highlightBg?: string;
};

/** One row of the list. FlashList recycles views among rows of one type. */
export type GarageListRow =
  | SectionHeaderRow
  | { type: 'garage-row'; key: string; item: GarageItem; sectionId: GarageSectionId }
  | {
      type: 'series-row';
      key: string;
      rootId: string;
      items: GarageItem[];
      expanded: boolean;
      sectionId: 'timer';
    }
  | { type: 'vk-row'; key: string; post: QueuedVkPost; sectionId: 'suggested' | 'timer' }
  | { type: 'section-footer'; key: string; sectionId: GarageSectionId; items: GarageItem[] }
  | { type: 'empty-state'; key: string; title: string; subtitle?: string; asksForPost?: boolean }
  | {
      type: 'load-more';
      key: string;
      /** Changes the row after every load: FlashList calls `onEndReached` only once for the same data. */
      loadedAt: number;
    };

export const garageKeyExtractor = (row: GarageListRow) => row.key;
export const garageGetItemType = (row: GarageListRow) => row.type;
