import { postSwitches } from '@/post/options/postSwitches';
import type { GarageItem } from '@/records/posts/garage';

export const hasOwnComment = (item: GarageItem) =>
  Boolean(item.auto_comment_text || item.auto_comment_attachments?.length);

/** One line with the options that are on, shown while they are folded. */
export function describeActiveOptions(item: GarageItem): string {
  // A story without a post has none of these options.
  if (item.story_only) return '';
  const options = [
    item.story_enabled && 'Пост + история',
    item.signed && postSwitches.signed.label,
    item.geo_lat !== null && 'Геопозиция',
    hasOwnComment(item) && 'Комментарий от группы',
    item.close_comments && 'Комментарии закрыты',
    item.replace_previous && postSwitches.replacePrevious.label,
    item.mute_notifications && postSwitches.muteNotifications.label,
    item.copyright && 'Источник (copyright)',
  ];
  return options.filter(Boolean).join(' · ');
}
