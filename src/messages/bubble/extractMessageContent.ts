import { type VkAttachment, VkMediaSchema, type VkMessage } from '@/records/vk/vk';
import { getVideoUrl } from '@/vk/pictures';
import { photoAddress } from './attachmentPictures';

/** The fields of an attachment; all are empty when VK sends a kind in an unknown form. */
export const readMedia = (attachment: VkAttachment) =>
  VkMediaSchema.safeParse(attachment[attachment.type]).data ?? VkMediaSchema.parse({});

type Taken = { type: 'photo' | 'video' | 'doc' | 'link'; url: string };

function takeAttachment(attachment: VkAttachment): Taken | undefined {
  const { type, photo, video } = attachment;
  const url =
    (type === 'photo' && photo && photoAddress(photo)) ||
    (type === 'video' && video && getVideoUrl(video)) ||
    ((type === 'doc' || type === 'link') && readMedia(attachment).url);
  return url ? { type: type as Taken['type'], url } : undefined;
}

/** The text and attachments of a message, and of those that it forwards, for a new post. */
export function extractMessageContent(
  message: Pick<VkMessage, 'text' | 'attachments' | 'fwd_messages'>,
) {
  const parts = [message, ...message.fwd_messages];
  const attachments = parts.flatMap((part) =>
    part.attachments.flatMap((each) => takeAttachment(each) ?? []),
  );
  return {
    text: parts
      .map(({ text }) => text)
      .filter(Boolean)
      .join('\n\n'),
    attachments,
    photoUrls: attachments.filter(({ type }) => type === 'photo').map(({ url }) => url),
  };
}

/** Whether a message has anything to copy or to make a post from. */
export function canBeUsed(message: Parameters<typeof extractMessageContent>[0]) {
  const { text, attachments } = extractMessageContent(message);
  return text !== '' || attachments.length > 0;
}
