import type { PostAttachment } from '@/records/posts/postFields';
import { WallPostSchema } from '@/records/vk/vk';
import { vkPhoto } from '../../../service/vk/vkRecords';
import { addGroupId } from '../data/communityPost';
import { mergePinEdits } from './mergePinEdits';
import { toPinFields } from './usePinForm';

const pin = (id: number, text: string, ...numbers: number[]) => {
  const attachments = numbers.map((number) => vkPhoto(-1, 'sea', number));
  const post = WallPostSchema.parse({ owner_id: -1, id, text, attachments });
  return { ownerId: -1, config: { has_config: false }, post: addGroupId('1')(post) };
};
const begun = { id: 9, fields: toPinFields(pin(9, 'Правила', 1, 2)) };
const [one, two] = begun.fields.attachments as [PostAttachment, PostAttachment];
const own: PostAttachment = { type: 'photo', url: '/uploads/a.jpg' };
const refs = (list: PostAttachment[]) =>
  list.map(({ vk_ref, url }) => (vk_ref ? Number(vk_ref.slice(-1)) : url));

test.each([
  // What the user has made of it, the post as it is now, and what goes out.
  [{ attachments: [one, two, own] }, pin(9, 'Правила 2', 2, 3), ['Правила 2', 2, 3, own.url], []],
  [{ attachments: [one] }, pin(9, 'Правила', 1, 2, 3), ['Правила', 1, 3], []],
  [{ text: 'Мои' }, pin(10, 'Правила', 1), ['Мои', 1], []],
  [{ text: 'Мои' }, pin(9, 'Чужие', 1, 2), ['Мои', 1, 2], ['текст']],
  // Another post has been pinned: nothing of it belongs to this one.
  [{ text: 'Мои' }, pin(10, 'Новость', 3), ['Мои', 1, 2], ['текст']],
])('%#: a pin keeps what a colleague and the user have changed', (typed, now, expected, names) => {
  const { fields, conflicts } = mergePinEdits({ ...begun.fields, ...typed }, begun, now);
  expect([fields.text, ...refs(fields.attachments)]).toEqual(expected);
  expect(conflicts).toEqual(names);
});
