import {
  isSwitch,
  type PostOption,
  postSwitches,
  storedPostOptions,
} from '@/post/options/optionDefinitions';
import type { GarageItem } from '@/records/posts/garage';

export const hasOwnComment = (item: GarageItem) =>
  Boolean(item.auto_comment_text || item.auto_comment_attachments?.length);

/** One line with the options that are on, shown while they are folded. */
export function describeActiveOptions(item: GarageItem): string {
  // A story without a post has none of these options.
  if (item.story_only) return '';
  const own: Partial<Record<PostOption, unknown>> = {
    story: item.story_enabled && 'Пост + история',
    auto_comment: hasOwnComment(item) && 'Комментарий от сообщества',
    copyright: item.copyright && 'Источник (copyright)',
    geo: item.geo_lat !== null && 'Геопозиция',
  };
  const describe = (option: PostOption) => {
    if (!isSwitch(option)) return own[option];
    const { label, summary = label } = postSwitches[option];
    return item[option] && summary;
  };
  return storedPostOptions.map(describe).filter(Boolean).join(' · ');
}
