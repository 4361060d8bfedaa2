/*
 * Finds posts among the account's VK data, either on one wall or by keyword, and turns them into
 * search results. A wall's address is first resolved to an owner id, while a keyword is cut into
 * stems that are looked for in the texts. Both ways end in the same sorting, newest first, and the
 * same conversion. The conversion adds what a post doesn't hold itself: its author's name and
 * picture and the number of its comments.
 */
import { normalizeGroupId } from '@/core/community/communityIds';
import type { Parser } from '@/records/parsers';
import type { VkSearchResult } from '@/records/vk/vkSearch';
import { getVk } from '../vk/getVk';
import { isUnder } from '../vk/methods/wall';
import type { KeptPost } from '../vk/vkRecords';
import type { Account } from '../world';

type Picture = { url: string; width: number };

/** Anything in the text that begins like one of the words: "закат" finds "закаты" and "закате". */
function search(posts: KeptPost[], keyword: string) {
  // Words of one letter are dropped, and words longer than five lose their last two: "закаты"
  // becomes "зака", while "закат" stays whole. One stem is enough for a match, and a keyword
  // without usable words finds nothing.
  const stems = keyword
    .toLowerCase()
    .split(/[^\p{L}\d]+/u)
    .filter((word) => word.length > 1)
    .map((word) => (word.length > 5 ? word.slice(0, -2) : word));
  return posts.filter(({ text }) => stems.some((stem) => text.toLowerCase().includes(stem)));
}

/** The wall that a link or a number names. */
function findWallOwner(account: Account, address: string) {
  const name = normalizeGroupId(address);
  const { communities, people } = getVk(account);
  // Compares the id as text, because the address may hold either a number or a screen name.
  const is = ({ id, screen_name }: { id: number; screen_name: string }) =>
    [String(id), screen_name].includes(name);
  const community = communities.find(is);
  // Communities are stored with positive ids but own walls under negative ones, hence the minus.
  // If a number fits both a community and a person, the community wins.
  return community ? -community.id : people.find(is)?.id;
}

export function findPosts(
  account: Account,
  { parser_type, keyword, source_url }: Pick<Parser, 'parser_type' | 'keyword' | 'source_url'>,
): VkSearchResult[] {
  const { posts } = getVk(account);
  // An unknown address gives undefined, which equals no `owner_id`, so the result is empty rather
  // than every post.
  const owner = parser_type === 'vk_wall' ? findWallOwner(account, source_url ?? '') : undefined;
  const found =
    parser_type === 'vk_wall'
      ? posts.filter(({ owner_id }) => owner_id === owner)
      : search(posts, keyword ?? '');
  return found.toSorted((a, b) => b.date - a.date).map((post) => asFound(account, post));
}

export function nameOfWall(account: Account, address: string) {
  const owner = findWallOwner(account, address);
  return owner === undefined ? undefined : findAuthor(account, owner).name;
}

function findAuthor(account: Account, owner: number) {
  const { communities, people } = getVk(account);
  // The sign tells the two apart: owner -5 is looked up as community 5, owner 5 as person 5. An
  // unknown owner gets an empty name and no avatar.
  const community = communities.find(({ id }) => id === -owner);
  const person = people.find(({ id }) => id === owner);
  return {
    name: community?.name ?? (person ? `${person.first_name} ${person.last_name}` : ''),
    avatar: (community ?? person)?.photo_100 ?? null,
  };
}

function asFound(account: Account, post: KeptPost): VkSearchResult {
  const { name, avatar } = findAuthor(account, post.owner_id);
  // Photos and videos are returned in full, and other kinds are only counted: two documents and a
  // poll give `doc: 2, poll: 1`.
  const kinds = post.attachments.filter(({ type }) => type !== 'photo' && type !== 'video');
  const pictures = (type: string, field: string) =>
    post.attachments
      .flatMap((each) => {
        // An attachment keeps its content under a key named like its type. Those of another type,
        // or without content, are skipped.
        const media = each.type === type && (each as Record<string, unknown>)[type];
        return media
          ? [media as { duration?: number; title?: string } & Record<string, unknown>]
          : [];
      })
      .map((media) => ({ media, url: ((media[field] ?? []) as Picture[]).at(-1)?.url ?? '' }));
  // Stored dates are in seconds, hence the factor of 1000.
  return {
    owner_id: post.owner_id,
    post_id: post.id,
    owner_name: name,
    owner_avatar_url: avatar,
    text: post.text,
    date: new Date(post.date * 1000).toISOString(),
    photos: pictures('photo', 'sizes').map(({ url }) => url),
    video_previews: pictures('video', 'image').map(({ url, media }) => ({
      url,
      duration: media.duration ?? 0,
      title: media.title ?? '',
    })),
    attachment_counts: Object.fromEntries(
      kinds.map(({ type }) => [type, kinds.filter((each) => each.type === type).length]),
    ),
    likes: post.likes.count,
    reposts: post.reposts.count,
    comments: getVk(account).comments.filter((comment) => isUnder(post, comment)).length,
    views: post.views.count,
    post_url: `https://vk.com/wall${post.owner_id}_${post.id}`,
  };
}
