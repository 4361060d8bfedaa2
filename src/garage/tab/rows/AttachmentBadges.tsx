/*
 * Turns the attachments and story flags of an item into one row of badges.
 */
import CircleDashed from 'lucide-react-native/icons/circle-dashed';
import { attachmentBadges } from '@/post/attachmentKinds';
import type { GarageItem } from '@/records/posts/garage';
import { BadgeRow } from '@/ui/card/BadgeRow';

function getBadges({ post_attachments, story_only, story_enabled }: GarageItem) {
  const count = (type: string) => post_attachments.filter((each) => each.type === type).length;
  // Cuts the count to 0 or 1, for badges that tell presence and not number: three `market`
  // attachments give 1, three `doc` ones stay 3.
  const has = (type: string) => Math.min(1, count(type));
  const badges = attachmentBadges({ doc: count('doc'), poll: has('poll'), market: has('market') });
  // Asked first, so an item with both flags gets one story badge.
  if (story_only) badges.push({ icon: CircleDashed, label: 'Только история' });
  else if (story_enabled) badges.push({ icon: CircleDashed, label: 'История' });
  return badges;
}

/** Badges for the attachments that `MediaTiles` doesn't show, and for the story. */
export const AttachmentBadges = ({ item }: { item: GarageItem }) => (
  <BadgeRow badges={getBadges(item)} />
);
