import type { VkAttachment } from '@/records/vk/vk';
import { type Account, perAccount } from '../world';
import { savedPhotosOf } from './methods/photos';
import { vkOf } from './vkOf';
import { vkLink, vkPoll } from './vkRecords';

const pollsOf = perAccount(() => [] as ReturnType<typeof vkPoll>[]);

type Named = { owner_id: number; id: number };

/** What VK knows by a reference such as "photo-1_23" or "photo-1_23_accesskey"; a web address is a link. */
export function attachmentOf(account: Account, reference: string): VkAttachment | undefined {
  if (/^https?:/.test(reference)) return vkLink(reference, reference, new URL(reference).hostname);
  const [, type = '', owner, id] = /^([a-z]+)(-?\d+)_(\d+)/.exec(reference) ?? [];
  const known: VkAttachment[] = [
    ...vkOf(account).posts.flatMap(({ attachments }) => attachments),
    ...savedPhotosOf(account).map((photo) => ({ type: 'photo', photo })),
    ...pollsOf(account),
  ];
  return known.find((each) => {
    const media = each[type] as Named | undefined;
    return media?.owner_id === Number(owner) && media.id === Number(id);
  });
}

type NewPoll = { question: string; answers: string[]; is_anonymous: boolean; is_multiple: boolean };

/** Makes a poll in a community; returns the reference by which a post carries it. */
export function makePoll(account: Account, community: number, poll: NewPoll): string {
  const made = pollsOf(account);
  const { question, answers, is_anonymous: anonymous, is_multiple: multiple } = poll;
  const { type, poll: record } = vkPoll(-community, 880_000 + made.length, question, answers);
  made.push({ type, poll: { ...record, anonymous, multiple } });
  return `poll${record.owner_id}_${record.id}`;
}
