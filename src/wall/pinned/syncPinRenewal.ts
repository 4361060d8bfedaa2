import { isCancel } from 'axios';
import type { CommunityPost } from '../data/communityPost';
import { deleteConfig, loadConfig, saveConfig } from './pinnedConfig';
import { attachmentsText, hasVariables } from './pinnedPost';

/**
 * The service renews a pin as it was set up, and would bring back what somebody has unpinned, replaced
 * or corrected on the wall. `now`: the post after such a change, nothing when it goes. Returns `done`,
 * what the user is told of the change, with what became of the renewal.
 */
export async function syncPinRenewal(
  post: CommunityPost,
  now: CommunityPost | undefined,
  done: string,
): Promise<string> {
  if (!post.is_pinned && !now?.is_pinned) return done;
  try {
    const isOver = await follow(post, now);
    return isOver ? `${done}. Авто-обновление закрепа выключено` : done;
  } catch (error) {
    if (isCancel(error)) throw error;
    throw new Error(`${done}, но авто-обновление закрепа прежнее: проверьте его в «Закреп»`);
  }
}

/** Whether it has ended the renewal. */
async function follow(post: CommunityPost, now: CommunityPost | undefined) {
  const { group_id, id } = post;
  const config = await loadConfig(group_id);
  const { text, current_post_id, republish_cycle_minutes, interval_minutes } = config;
  if (!config.has_config || !current_post_id) return false;
  const isRenewed = current_post_id === id;
  if (isRenewed !== Boolean(now?.is_pinned)) {
    await deleteConfig(group_id);
    return Boolean(republish_cycle_minutes);
  }
  const isCorrected =
    now && (now.text !== post.text || attachmentsText(now) !== attachmentsText(post));
  // VK shows the values of variables, not what was typed.
  if (!isRenewed || !isCorrected || hasVariables(text)) return false;
  await saveConfig(group_id, {
    text: now.text,
    attachments_str: attachmentsText(now),
    republish_cycle_minutes: republish_cycle_minutes ?? 0,
    interval_minutes: interval_minutes ?? 0,
    current_post_id,
  });
  return false;
}
