/*
 * Gathers what a garage card needs beyond the post's own fields: permissions, community,
 * watermark, source line, media and labels. `describeItem` combines the post with the environment
 * once, so the card's parts can share the result.
 */
import type { GarageEnv } from '@/garage/data/scope/garageEnv';
import { getPostGroupId, hasLostGroup } from '@/garage/data/scope/getPostGroupId';
import { getSourceLine } from '@/garage/data/scope/getSourceLine';
import { postMedia } from '@/post/card/postMedia';
import type { GarageItem } from '@/records/posts/garage';
import { hasKnownStatus } from '@/records/posts/garageStatus';

const GROUP = 'Группа';

/** The name of the community that a post is for. */
export function getGroupName(
  item: Pick<GarageItem, 'target_group' | 'vk_post_id'>,
  env: GarageEnv,
): string {
  // Where no community can be chosen, the post's own target is ignored and the environment's name
  // is used. A community that `groupFor` doesn't find shows as its bare id.
  const community = env.canChooseGroup ? getPostGroupId(item, env.groups) : null;
  if (!community) return env.groupName || GROUP;
  return env.groupFor(community)?.display_name ?? community;
}

export type ItemDescription = ReturnType<typeof describeItem>;

/** What a card shows of a post that needs more than its own fields. */
export function describeItem(item: GarageItem, env: GarageEnv) {
  // Only the default: in `hasWatermark` the post's own setting wins, even when it is `false`, and
  // only null or undefined falls through to this.
  const groupWatermark =
    env.canChooseGroup && item.target_group
      ? env.groupFor(item.target_group)?.watermark_enabled
      : env.watermark.enabled;
  const sourceLine = getSourceLine(item, env);
  const text = item.post_text ?? '';
  return {
    editable: env.canEdit(item),
    canPublish: env.canPublish && hasKnownStatus(item),
    groupName: getGroupName(item, env),
    isGroupLost: hasLostGroup(item, env),
    hasWatermark: Boolean(item.watermark_enabled ?? groupWatermark) && item.status !== 'sent',
    sourceLine,
    previewText: sourceLine ? `${text}\n\n${sourceLine}` : text,
    media: postMedia(item.post_attachments),
    sentLabel: sentLabel(item),
  };
}

function sentLabel({ status, sent_to, story_only }: GarageItem): string | undefined {
  // An empty list of destinations gives no label either, rather than one ending in a colon.
  if (status !== 'sent' || !sent_to?.length) return undefined;
  return `${story_only ? 'История' : 'Отправлен'}: ${sent_to.join(', ')}`;
}

export function getStripColor(status: GarageItem['status']): string {
  switch (status) {
    case 'scheduled':
    case 'vk_managed':
      return '#22c55e';
    case 'sent':
      return '#9ca3af';
    case 'failed':
      return '#ef4444';
    // Takes any status not named above, such as `pending`.
    default:
      return '#eab308';
  }
}
