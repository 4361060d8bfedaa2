import { attachmentKinds } from '@/post/attachmentKinds';
import { type VkAttachment, type VkMedia, VkMediaSchema, type VkMessage } from '@/records/vk/vk';
import { getUnnamedHost } from '@/text/links/getUnnamedHost';
import { getFullPhotoUrl, getVideoUrl } from '@/vk/pictures';

/** The fields of an attachment; all are empty when VK sends a kind in an unknown form. */
export const readMedia = (attachment: VkAttachment) =>
  VkMediaSchema.safeParse(attachment[attachment.type]).data ?? VkMediaSchema.parse({});

/** The line under a link's title. The title is what the linked page calls itself, so the host is named too. */
export const getLinkCaption = ({ url, title, caption }: VkMedia) =>
  `${caption}${getUnnamedHost(caption || title || url, url) ?? ''}`.trim();

type Taken = { type: 'photo' | 'video' | 'doc' | 'link'; url: string };

function takeAttachment(attachment: VkAttachment): Taken | undefined {
  const { type, photo, video } = attachment;
  const url =
    (type === 'photo' && photo && getFullPhotoUrl(photo)) ||
    (type === 'video' && video && getVideoUrl(video)) ||
    ((type === 'doc' || type === 'link') && readMedia(attachment).url);
  return url ? { type: type as Taken['type'], url } : undefined;
}

/** The text and attachments of a message, and of those that it forwards, for a new post. */
export function extractMessageContent(
  message: Pick<VkMessage, 'text' | 'attachments' | 'fwd_messages'>,
) {
  const parts = [message, ...message.fwd_messages];
  const all = parts.flatMap((part) => part.attachments);
  const attachments = all.flatMap((each) => takeAttachment(each) ?? []);
  return {
    text: parts
      .map(({ text }) => text)
      .filter(Boolean)
      .join('\n\n'),
    attachments,
    photoUrls: attachments.filter(({ type }) => type === 'photo').map(({ url }) => url),
    /** What no post can take from a message. Stickers and the like are not missed. */
    leftOut: all.filter((each) => each.type in attachmentKinds && !takeAttachment(each)),
  };
}

/** Whether a message has anything to copy or to make a post from. */
export function canBeUsed(message: Parameters<typeof extractMessageContent>[0]) {
  const { text, attachments } = extractMessageContent(message);
  return text !== '' || attachments.length > 0;
}
