import type { VkAttachment } from '@/records/vk/vk';

const EDITABLE_WALL_TYPES = ['photo', 'video', 'doc', 'audio'];

const LOSS_TEXT =
  'Не удалось сохранить вложения ВКонтакте: этот пост содержит вложение, которое редактор не может передать без потери. Измените вложения в самом ВКонтакте.';

function isId(value: unknown): boolean {
  const isWritten = typeof value === 'string' && /^-?[1-9]\d*$/.test(value);
  return (typeof value === 'number' || isWritten) && Number.isSafeInteger(Number(value));
}

/** The text by which VK's methods name an attachment; none when it can't be named without loss. */
export function getWallAttachmentRef(attachment: VkAttachment): string | undefined {
  const { type } = attachment;
  const media = attachment[type];
  if (!/^[a-z][a-z0-9_]*$/.test(type) || typeof media !== 'object' || !media) return undefined;
  const { url, owner_id, id, access_key } = media as Record<string, unknown>;
  if (type === 'link') {
    return typeof url === 'string' && /^https?:\/\/[^\s,]+$/i.test(url) ? url : undefined;
  }
  if (!isId(owner_id) || !isId(id) || Number(owner_id) === 0 || Number(id) <= 0) return undefined;
  const reference = `${type}${owner_id}_${id}`;
  if (access_key === undefined || access_key === null || access_key === '') return reference;
  const isKey = typeof access_key === 'string' && !access_key.includes(',');
  return isKey ? `${reference}_${access_key}` : undefined;
}

/** Whether an editor may take it away; every other one stays where it is. */
export const isEditableWallAttachment = (attachment: VkAttachment) =>
  EDITABLE_WALL_TYPES.includes(attachment.type) && getWallAttachmentRef(attachment) !== undefined;

/**
 * What `wall.edit` is to be told about the attachments: `loaded` are the post's own, `edited` the
 * references that the editor ended with. Fails rather than lose one.
 */
export function buildWallEditAttachments(
  loaded: VkAttachment[],
  edited: string[],
): { attachments?: string } {
  if (loaded.length === 0 && edited.length === 0) return {};
  const editable = loaded.filter(isEditableWallAttachment).map(getWallAttachmentRef);
  const isUnchanged =
    editable.length === edited.length && editable.every((each, at) => each === edited[at]);
  const links = loaded.filter(({ type }) => type === 'link');
  if (links.length > 1 || loaded.some((each) => !getWallAttachmentRef(each))) {
    if (isUnchanged) return {};
    throw new Error(LOSS_TEXT);
  }
  const added = [...edited];
  const kept = loaded.flatMap((attachment) => {
    const reference = getWallAttachmentRef(attachment) ?? [];
    if (!isEditableWallAttachment(attachment)) return reference;
    const at = added.indexOf(String(reference));
    return at < 0 ? [] : added.splice(at, 1);
  });
  return { attachments: [...kept, ...added].join(',') };
}

/** VK gives an object another key from time to time. */
export const withoutKey = (reference: string) =>
  /^https?:/i.test(reference) ? reference : reference.split('_').slice(0, 2).join('_');
