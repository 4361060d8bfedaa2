import { inTown, uuid } from '../../e2e/garageTab';
import { TOWN } from '../../service/demo/communities';
import { connectedAccount } from '../../service/demo/connectedAccount';
import { FIRST_PERSON } from '../../service/demo/people';
import type { TestAccount } from '../../service/testing/testAccount';
import { unixTime } from '../../service/vk/vkRecords';
import { wallComment, wallPost } from '../../service/vk/wallRecords';
import type { User } from './User';

/** An account with a single post in the garage of its active community. */
export const onePost = (post_text: string, more = {}) => inTown([{ post_text, ...more }]);
export const postPath = `/garage/${uuid(1)}`;

/** The text, community and status of each post that waits in the garage. */
export async function garage(account: TestAccount) {
  const items = await account.garage();
  return items
    .filter(({ status }) => status !== 'sent')
    .map(({ post_text, target_group, status }) => [post_text, Number(target_group), status]);
}

/** The communities on whose walls a text was published, once for each post. */
export async function walls(account: TestAccount, text: string) {
  const { groups } = await account.request<{ groups: { group_id: string }[] }>('GET', '/settings');
  const communities = groups.map(({ group_id }) => Number(group_id));
  const found = await Promise.all(
    communities.map(async (community) =>
      (await account.wall(community)).flatMap((post) => (post.text === text ? community : [])),
    ),
  );
  return found.flat();
}

export const trash = async (account: TestAccount) =>
  (await account.request<{ name: string }[]>('GET', '/trash')).map(({ name }) => name);

/** An account whose active community has these posts on its wall. Their ids begin with 1, the newest. */
export const onWall = (...texts: string[]) => ({
  ...connectedAccount(),
  vk: {
    posts: texts.map((text, index) =>
      wallPost({ id: index + 1, owner_id: -TOWN, text, date: unixTime(60 * (index + 1)) }),
    ),
  },
});

/** The menu button on the card with this text. */
export const findPostMenu = ({ page }: User, text: string) =>
  page
    .locator('div', { hasText: text, has: page.getByLabel('Действия с записью') })
    .last()
    .getByLabel('Действия с записью');

/** An account with a reader's question under a post. */
export const asked = (text: string) => {
  const data = onWall('Афиша');
  const comment = { id: 2, owner_id: -TOWN, post_id: 1, from_id: FIRST_PERSON + 2, text };
  return { ...data, vk: { ...data.vk, comments: [wallComment(comment)] } };
};

/** The comments under that post, with their authors. */
export async function saidUnder(account: TestAccount) {
  type Said = { from_id: number; text: string; thread: { items: Said[] } };
  const params = { owner_id: -TOWN, post_id: 1, count: 100, thread_items_count: 10 };
  const { items } = await account.vk<{ items: Said[] }>('wall.getComments', params);
  return items
    .flatMap((comment) => [comment, ...comment.thread.items])
    .map(({ from_id, text }) => [from_id < 0 ? -from_id : 'a reader', text]);
}
