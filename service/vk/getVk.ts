import { demoCommunities, otherCommunities } from '../demo/communities';
import { demoDialogs } from '../demo/dialogs';
import { demoPeople } from '../demo/people';
import { demoWalls } from '../demo/walls/demoWalls';
import { type Account, perAccount } from '../world';
import {
  type KeptComment,
  type KeptCommunity,
  type KeptPerson,
  type KeptPost,
  unixTime,
  type VkDialog,
} from './vkRecords';
import { wallPost } from './wallRecords';

export type Vk = {
  people: KeptPerson[];
  communities: KeptCommunity[];
  posts: KeptPost[];
  comments: KeptComment[];
  dialogs: VkDialog[];
  /** The last id used on each wall: posts and comments share the ids, and none is used twice. */
  numbers: Map<number, number>;
};

/** VK as one account sees it: the demo communities, unless the account brings its own. */
export const getVk = perAccount(({ data }): Vk => {
  const own = (data.vk ?? {}) as Partial<Vk>;
  const walls = demoWalls();
  const { posts = walls.posts, comments = own.posts ? [] : walls.comments } = own;
  const numbers = new Map<number, number>();
  for (const { owner_id, id } of [...posts, ...comments]) {
    numbers.set(owner_id, Math.max(numbers.get(owner_id) ?? 0, id));
  }
  return {
    people: demoPeople(),
    communities: [...demoCommunities(), ...otherCommunities()],
    dialogs: demoDialogs(),
    ...own,
    posts,
    comments,
    numbers,
  };
});

/** The number of a community that the settings may also name by its address. */
export const communityNumber = (account: Account, group_id: string) =>
  getVk(account).communities.find(({ id, screen_name }) =>
    [String(id), screen_name].includes(group_id),
  )?.id ??
  (Number(group_id) || undefined);

export function nextNumber({ numbers }: Vk, owner: number) {
  const next = (numbers.get(owner) ?? 0) + 1;
  numbers.set(owner, next);
  return next;
}

/** Puts a new post on a wall. */
export function addPost(vk: Vk, fields: Partial<KeptPost> & Pick<KeptPost, 'owner_id'>) {
  const post = wallPost({ id: nextNumber(vk, fields.owner_id), date: unixTime(), ...fields });
  vk.posts.push(post);
  return post;
}
