import { postSwitches } from '@/post/options/postSwitches';
import type { GarageItem } from '@/records/posts/garage';

export const hasOwnComment = (item: GarageItem) =>
  Boolean(item.auto_comment_text || item.auto_comment_attachments?.length);

/** What acts on the post when it goes out, for whoever doesn't look at the options. */
export function optionsInForce(item: GarageItem): string {
  // A story that goes out alone has none of what a post has.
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
