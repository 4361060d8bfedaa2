import type { GarageItem } from '@/records/garage';
import type { VkPost } from '@/records/vkPosts';

type Props = {
  items: GarageItem[];
  vkPostponed: VkPost[];
  vkSuggested: VkPost[];
  onSelectItem: (item: GarageItem) => void;
  onSelectVkPost: (post: VkPost) => void;
  onCreateNew: (day?: string) => void;
};

export function GarageCalendar(_props: Props) {
  return null;
}
