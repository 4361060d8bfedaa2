import type { PostAttachment } from '@/records/posts/postFields';
import type { VkAttachment } from '@/records/vk/vk';
import { absoluteAddress } from '../pictures/pictures';
import { type Account, perAccount } from '../world';
import { getVk } from './getVk';
import { getSavedPhotos } from './methods/photos';
import { unixTime, vkDoc, vkLink, vkPoll } from './vkRecords';

const getPolls = perAccount(() => [] as ReturnType<typeof vkPoll>[]);

type Named = { owner_id: number; id: number; access_key?: string };

/** What VK knows by a reference such as "photo-1_23" or "photo-1_23_accesskey"; a web address is a link. */
function findObject(account: Account, reference: string): VkAttachment | undefined {
  if (/^https?:/.test(reference)) return vkLink(reference, reference, new URL(reference).hostname);
  const [, type = '', owner, id] = /^([a-z]+)(-?\d+)_(\d+)/.exec(reference) ?? [];
  const known: VkAttachment[] = [
    ...getVk(account).posts.flatMap(({ attachments }) => attachments),
    ...getSavedPhotos(account).map((photo) => ({ type: 'photo', photo })),
    ...getPolls(account),
  ];
  return known.find((each) => {
    const media = each[type] as Named | undefined;
    return media?.owner_id === Number(owner) && media.id === Number(id);
  });
}

/** A private document or a video of somebody else can be attached only with its access key. */
function isLocked(attachment: VkAttachment, reference: string) {
  const { access_key } = attachment[attachment.type] as Named;
  return attachment.type !== 'photo' && access_key && !reference.endsWith(`_${access_key}`);
}

/** What VK lets a post have by this reference. */
export function findAttachment(account: Account, reference: string): VkAttachment | undefined {
  const found = findObject(account, reference);
  return found && !isLocked(found, reference) ? found : undefined;
}

type NewPoll = { question: string; answers: string[]; is_anonymous: boolean; is_multiple: boolean };

/** Makes a poll in a community; returns the reference by which a post carries it. */
export function makePoll(account: Account, community: number, poll: NewPoll): string {
  const made = getPolls(account);
  const { question, answers, is_anonymous: anonymous, is_multiple: multiple } = poll;
  const { type, poll: record } = vkPoll(-community, 880_000 + made.length, question, answers);
  made.push({ type, poll: { ...record, anonymous, multiple } });
  return `poll${record.owner_id}_${record.id}`;
}

const getNewMedia = perAccount(() => ({ count: 0 }));

/** What a post of the service carries, as VK shows it on a wall. */
export const attachmentsAtVk = (account: Account, owner_id: number, all: PostAttachment[]) =>
  all.flatMap((each) => {
    const { vk_ref = '' } = each;
    const known = vk_ref && findObject(account, vk_ref);
    if (known) return isLocked(known, vk_ref) ? [] : known;
    const number = Number(/_(\d+)/.exec(vk_ref)?.[1]);
    return newMedia(each, owner_id, number || 457_500_000 + getNewMedia(account).count++);
  });

function newMedia(
  { type, url = '', title = '', ext = 'file' }: PostAttachment,
  owner_id: number,
  id: number,
): VkAttachment {
  const address = absoluteAddress(url);
  const size = { url: address, width: 1200, height: 800 };
  const media = { id, owner_id, date: unixTime() };
  switch (type) {
    case 'photo': {
      const sizes = [{ type: 'w', ...size }];
      const photo = { ...media, album_id: -7, text: '', has_tags: false, sizes };
      return { type, photo };
    }
    case 'video':
      return { type, video: { ...media, title, duration: 30, image: [size] } };
    case 'link':
      return { type, link: { url, title, caption: '', description: '' } };
    case 'doc':
      return vkDoc(owner_id, id, title || `file.${ext}`, address);
    default:
      return { type, [type]: { ...media, title } };
  }
}

/** An attachment of VK as the service hands it out. */
export function asRecord({ type, ...kinds }: VkAttachment) {
  const media = kinds[type] as { id: number; owner_id: number; title?: string; url?: string };
  const pictures = (kinds.photo ?? kinds.video ?? kinds.sticker ?? {}) as Record<
    'sizes' | 'image' | 'images',
    { url: string }[]
  >;
  const sizes = pictures.sizes ?? pictures.image ?? pictures.images ?? [];
  return {
    type,
    url: sizes.at(-1)?.url ?? media.url ?? '',
    preview_url: sizes[0]?.url,
    title: media.title,
    owner_id: media.owner_id,
    ...(type === 'video' && { video_id: media.id }),
    vk_ref: `${type}${media.owner_id}_${media.id}`,
  };
}
