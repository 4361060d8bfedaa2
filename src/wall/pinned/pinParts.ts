import type { PostAttachment } from '@/records/posts/postFields';
import type { VkAttachment } from '@/records/vk/vk';
import { getBestPhotoUrl, getVideoThumbUrl } from '@/vk/pictures';
import { getWallAttachmentRef } from '@/vk/wallAttachments';
import type { CommunityPost } from '../data/communityPost';
import { toEditedFields } from '../edit/editWallPost';

type Media = { url?: string; title?: string; ext?: string; question?: string };

function toPostAttachment(attachment: VkAttachment): PostAttachment | undefined {
  const { type, photo, video } = attachment;
  const { url, title, ext, question } = (attachment[type] ?? {}) as Media;
  if (type === 'link') return { type, url, title };
  const vk_ref = getWallAttachmentRef(attachment);
  if (!vk_ref) return undefined;
  if (type === 'photo' && photo) {
    const shown = getBestPhotoUrl(photo);
    return { type, url: shown, preview_url: shown, vk_ref };
  }
  if (type === 'video' && video) {
    return { type, preview_url: getVideoThumbUrl(video), title, vk_ref };
  }
  if (type === 'doc') return { type, url, title, ext, vk_ref };
  if (type === 'poll') return { type, vk_ref, title: question };
  return undefined;
}

export const vkAttachmentsToLocal = (attachments: VkAttachment[]): PostAttachment[] =>
  attachments.flatMap((attachment) => toPostAttachment(attachment) ?? []);

const ATTACHMENT_NAMES: Record<string, string> = {
  audio: 'аудиозапись',
  market: 'товар',
  album: 'альбом',
  market_album: 'подборка товаров',
  note: 'заметка',
  page: 'страница',
  event: 'встреча',
};

const getName = ({ type }: VkAttachment) => ATTACHMENT_NAMES[type] ?? `вложение «${type}»`;

/** Returns the names of the parts with a truthy value. */
const getPresentNames = (parts: Record<string, unknown>) =>
  Object.entries(parts).flatMap(([name, isPresent]) => (isPresent ? name : []));

const getUnpublishableParts = ({ copy_history, marked_as_ads, donut, topic_id }: CommunityPost) =>
  getPresentNames({
    репост: copy_history.length > 0,
    'пометка о рекламе': marked_as_ads,
    'доступ по подписке': donut?.is_donut,
    тематика: topic_id,
  });

/**
 * Names what a new post won't have of the pinned one. The signature of a reader can't be copied: a new one would name the
 * administrator.
 */
export const getLostParts = (post: CommunityPost, isSigned = false): string[] => [
  ...getPresentNames({ подпись: post.signer_id && !isSigned }),
  ...getUnpublishableParts(post),
  ...post.attachments.filter((attachment) => !toPostAttachment(attachment)).map(getName),
];

type Options = {
  isClosed: boolean;
  isSigned: boolean;
  source: string;
  geo: CommunityPost['geo'];
};

/** The server renews a post from its text and attachments only, so each renewal loses these options. */
export const getOptionsLostByRenewal = ({ isClosed, isSigned, source, geo }: Options): string[] =>
  getPresentNames({
    'закрытые комментарии': isClosed,
    подпись: isSigned,
    источник: source,
    место: geo,
  });

/** Names everything of a post that its renewals will lose. */
export const getPartsLostByRenewal = (post: CommunityPost): string[] => [
  ...getOptionsLostByRenewal({ ...toEditedFields(post), geo: post.geo }),
  ...getUnpublishableParts(post),
  ...post.attachments.filter((attachment) => !getWallAttachmentRef(attachment)).map(getName),
];
