import type { PostAttachment } from '@/records/posts/postFields';

const MOVE_TEXT =
  'ВКонтакте не примет эти вложения отсюда. Нажмите «Перенести в Гараж»: там они сохранятся все.';

/**
 * The references that VK's API takes. If some media have none: undefined, so that VK keeps the media it has,
 * or an error if the user has changed them.
 */
export function queuedMedia(
  attachments: PostAttachment[],
  isChanged: boolean,
): string[] | undefined {
  const references = attachments.flatMap(({ vk_ref }) => vk_ref || []);
  if (references.length === attachments.length) return references;
  if (isChanged) throw new Error(MOVE_TEXT);
  return undefined;
}

/** The same for a move to the garage, which also takes attachments without a reference. */
export const movedMedia = (attachments: PostAttachment[]) =>
  attachments.map((each) => each.vk_ref || { ...each });
