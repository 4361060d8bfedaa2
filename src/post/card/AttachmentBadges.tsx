import ChartColumn from 'lucide-react-native/icons/chart-column';
import CircleDashed from 'lucide-react-native/icons/circle-dashed';
import Paperclip from 'lucide-react-native/icons/paperclip';
import ShoppingBag from 'lucide-react-native/icons/shopping-bag';
import type { GarageItem } from '@/records/posts/garage';
import { BadgeRow } from './BadgeRow';

function badgesOf({ post_attachments, story_only, story_enabled }: GarageItem) {
  const count = (type: string) => post_attachments.filter((each) => each.type === type).length;
  const docs = count('doc');
  const badges = [];
  if (docs > 0) badges.push({ icon: Paperclip, label: docs > 1 ? `Док ×${docs}` : 'Док' });
  if (count('poll') > 0) badges.push({ icon: ChartColumn, label: 'Опрос' });
  if (count('market') > 0) badges.push({ icon: ShoppingBag, label: 'Товар' });
  if (story_only) badges.push({ icon: CircleDashed, label: 'Только история' });
  else if (story_enabled) badges.push({ icon: CircleDashed, label: 'История' });
  return badges;
}

/** What a post carries besides pictures and videos. */
export const AttachmentBadges = ({ item }: { item: GarageItem }) => (
  <BadgeRow badges={badgesOf(item)} />
);
