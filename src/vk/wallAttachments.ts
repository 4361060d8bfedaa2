import type { VkAttachment } from '@/records/vk/vk';

const EDITABLE_WALL_TYPES = ['photo', 'video', 'doc', 'audio'];

const LOSS_TEXT =
  'Не удалось сохранить вложения ВКонтакте: этот пост содержит вложение, которое редактор не может передать без потери. Измените вложения в самом ВКонтакте.';

function isId(value: unknown): boolean {
  const isWritten = typeof value === 'string' && /^-?[1-9]\d*$/.test(value);
  return (typeof value === 'number' || isWritten) && Number.isSafeInteger(Number(value));
}

/** An attachment's reference in VK's API, such as "photo-1_2"; undefined when it can't be attached again. */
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

/** True when the editor can remove the attachment; all others always stay. */
export const isEditableWallAttachment = (attachment: VkAttachment) =>
  EDITABLE_WALL_TYPES.includes(attachment.type) && getWallAttachmentRef(attachment) !== undefined;

/** Kinds that VK's description of `attachments` names, and goods, which it takes too. */
const KNOWN_TYPES = [
  ...EDITABLE_WALL_TYPES,
  ...['link', 'poll', 'page', 'note', 'album', 'market', 'market_album'],
];

/** True when it isn't known whether VK keeps an attachment of this kind, though `wall.edit` names it. */
export const isUnknownToWallEdit = ({ type }: VkAttachment) => !KNOWN_TYPES.includes(type);

/**
 * The `attachments` parameter of `wall.edit`, which replaces all of the post's attachments. `loaded` are those of the
 * post, `edited` the references left in the editor. Throws when VK would lose an attachment.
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

/** For comparing references: VK changes the access key of an object from time to time. */
export const removeAccessKey = (reference: string) =>
  /^[a-z_]+-?\d+_\d+/.exec(reference)?.[0] ?? reference;
