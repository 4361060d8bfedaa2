import type { GarageItem } from '@/records/garage';
import { inTown, uuid } from '../../e2e/garageTab';
import type { TestAccount } from '../../service/testAccount';

type WallPost = { text: string };

/** An account with this one post in the garage of its active community. */
export const onePost = (post_text: string, more = {}) => inTown([{ post_text, ...more }]);
export const postPath = `/garage/${uuid(1)}`;

/** What waits in the garage: text, community and state of each post. */
export async function garage(account: TestAccount) {
  const { items } = await account.request<{ items: GarageItem[] }>('GET', '/garage');
  return items
    .filter(({ status }) => status !== 'sent')
    .map(({ post_text, target_group, status }) => [post_text, Number(target_group), status]);
}

/** On which communities' walls a text stands, once for each post. */
export async function walls(account: TestAccount, text: string) {
  const { groups } = await account.request<{ groups: { group_id: string }[] }>('GET', '/settings');
  const found = await Promise.all(
    groups.map(async ({ group_id }) => {
      const { response } = await account.request<{ response: { items: WallPost[] } }>(
        'POST',
        '/vk/proxy',
        {
          token_type: 'admin',
          method: 'wall.get',
          params: { owner_id: -Number(group_id), count: 100 },
        },
      );
      return response.items.filter((post) => post.text === text).map(() => Number(group_id));
    }),
  );
  return found.flat();
}

export const trash = async (account: TestAccount) =>
  (await account.request<{ name: string }[]>('GET', '/trash')).map(({ name }) => name);
