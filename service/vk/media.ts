import { z } from 'zod';
import type { VkAttachment } from '@/records/vk';
import { type Family, readBody } from '../family';
import { type Account, perAccount } from '../world';
import { savedPhotosOf } from './photos';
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

const NewPoll = z.strictObject({
  group_id: z.string().min(1),
  question: z.string().min(1),
  answers: z.array(z.string().min(1)).min(1).max(10),
  is_anonymous: z.boolean(),
  is_multiple: z.boolean(),
  end_date: z.int().nullish(),
});

export const polls: Family = (app) => {
  app.post('/polls', async (c) => {
    const { group_id, question, answers } = await readBody(c, NewPoll);
    const made = pollsOf(c.var.account);
    const poll = vkPoll(-Number(group_id), 880_000 + made.length, question, answers);
    made.push(poll);
    return c.json({ vk_ref: `poll-${group_id}_${poll.poll.id}` });
  });
};
