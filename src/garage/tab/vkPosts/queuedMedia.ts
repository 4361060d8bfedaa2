import type { PostAttachment } from '@/records/posts/postFields';

const MOVE_TEXT =
  'ВКонтакте не примет эти вложения отсюда. Нажмите «Перенести в Гараж»: там они сохранятся все.';

/** The media as VK is told of them; nothing when it must keep them as they are. Fails rather than lose one. */
export function queuedMedia(
  attachments: PostAttachment[],
  isChanged: boolean,
): string[] | undefined {
  const references = attachments.flatMap(({ vk_ref }) => vk_ref || []);
  if (references.length === attachments.length) return references;
  if (isChanged) throw new Error(MOVE_TEXT);
  return undefined;
}

/** The same for the garage, which takes whole records too. */
export const movedMedia = (attachments: PostAttachment[]) =>
  attachments.map((each) => each.vk_ref || { ...each });
