import { seededRandom } from '../../pictures/random';
import { type KeptComment, type KeptPost, type KeptReach, unixTime } from '../vkRecords';
import {
  authors,
  checkRights,
  list,
  number,
  type VkCall,
  type VkMethods,
  VkRefusal,
} from './vkMethod';

/** A post as VK shows it, with the number of its comments. */
function shown({ vk }: VkCall, post: KeptPost) {
  const { comments_disabled, reach: _, copy_history, ...fields } = post;
  const inner_type = 'wall_wallpost';
  return {
    inner_type,
    ...fields,
    ...(copy_history && { copy_history: copy_history.map((each) => ({ inner_type, ...each })) }),
    comments: {
      ...(comments_disabled ? { can_post: 0, can_open: 1 } : { can_post: 1, can_close: 1 }),
      count: vk.comments.filter((comment) => isUnder(post, comment)).length,
    },
  };
}

export const isUnder = (post: KeptPost, comment: KeptComment) =>
  comment.owner_id === post.owner_id && comment.post_id === post.id;

const notFound = () =>
  new VkRefusal(100, 'One of the parameters specified was invalid: post not found');

export function findPost({ vk, params }: VkCall, refusal = notFound) {
  const [owner, id] = [number(params, 'owner_id'), number(params, 'post_id')];
  const post = vk.posts.find((each) => each.owner_id === owner && each.id === id);
  if (!post) throw refusal();
  return post;
}

const change = (
  run: (post: KeptPost, call: VkCall) => void,
  refusal?: () => VkRefusal,
): VkMethods[string] => ({
  key: 'admin',
  run: (call) => {
    const post = findPost(call, refusal);
    checkRights(call, post.owner_id);
    run(post, call);
    return 1;
  },
});

const YEAR = 365 * 24 * 3600;

/** VK keeps the figures of a post for a year; posts without any are left out of its answer. */
export function getReach({
  id,
  date,
  views,
  text,
  marked_as_ads,
  reach,
}: KeptPost): KeptReach | undefined {
  if (reach === null || (!reach && date < unixTime() - YEAR)) return undefined;
  const { between } = seededRandom(`reach${id}`);
  const part = (least: number, most: number) => Math.round(views.count * between(least, most));
  // Fewer people than views in all.
  const reach_subscribers = part(0.4, 0.6);
  const reach_viral = part(0.05, 0.2);
  const reach_ads = marked_as_ads ? part(0.1, 0.2) : 0;
  return {
    reach_total: reach_subscribers + reach_viral + reach_ads,
    reach_subscribers,
    reach_viral,
    reach_ads,
    links: /https?:/.test(text) ? part(0.01, 0.05) : part(0, 0.004),
    to_group: part(0.002, 0.02),
    join_group: part(0, 0.003),
    hide: part(0, marked_as_ads ? 0.006 : 0.001),
    unsubscribe: part(0, 0.0006),
    report: 0,
    ...reach,
  };
}

export const wall: VkMethods = {
  'wall.get': {
    key: 'admin',
    run: (call) => {
      const { vk, params } = call;
      const owner = number(params, 'owner_id');
      const person = vk.people.find(({ id }) => id === owner);
      if (person?.is_closed && !person.can_access_closed) {
        throw new VkRefusal(30, 'This profile is private');
      }
      const offset = number(params, 'offset', 0);
      const all = vk.posts
        .filter((post) => post.owner_id === owner)
        .sort((a, b) => (b.is_pinned ?? 0) - (a.is_pinned ?? 0) || b.date - a.date || b.id - a.id);
      const items = all.slice(offset, offset + Math.min(number(params, 'count', 20), 100));
      return {
        count: all.length,
        items: items.map((post) => shown(call, post)),
        ...(Number(params.extended) && authors(vk, items)),
      };
    },
  },
  'wall.getById': {
    key: 'admin',
    run: (call) => {
      const { vk, params } = call;
      const asked = list(params.posts);
      const items = vk.posts.filter(({ owner_id, id }) => asked.includes(`${owner_id}_${id}`));
      return {
        items: items.map((post) => shown(call, post)),
        ...(Number(params.extended) && authors(vk, items)),
      };
    },
  },
  'wall.delete': change(
    (post, { vk }) => {
      vk.posts.splice(vk.posts.indexOf(post), 1);
      vk.comments = vk.comments.filter((comment) => !isUnder(post, comment));
    },
    () => new VkRefusal(104, 'Not found'),
  ),
  'wall.pin': change((post, { vk }) => {
    for (const other of vk.posts) if (other.owner_id === post.owner_id) delete other.is_pinned;
    post.is_pinned = 1;
  }),
  'wall.unpin': change((post) => {
    delete post.is_pinned;
  }),
  'wall.closeComments': change((post) => {
    post.comments_disabled = 1;
  }),
  'wall.openComments': change((post) => {
    delete post.comments_disabled;
  }),
  'stats.getPostReach': {
    key: 'admin',
    run: (call) => {
      const { vk, params } = call;
      const owner = number(params, 'owner_id');
      checkRights(call, owner);
      const asked = list(params.post_ids);
      if (asked.length > 30) throw new VkRefusal(100, 'Too many post_ids');
      return vk.posts
        .filter(({ owner_id, id }) => owner_id === owner && asked.includes(String(id)))
        .flatMap((post) => {
          const figures = getReach(post);
          return figures ? { post_id: post.id, ...figures } : [];
        });
    },
  },
};
