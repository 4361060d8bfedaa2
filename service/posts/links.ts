/*
 * Turns links to posts into post data and prepares the links of outgoing text. A VK link is looked
 * up among the posts of the account's own VK data, while a Telegram link gets a post made up from
 * the channel and number in it. Both give a LinkedPost, so a client can treat them alike.
 */
import { z } from 'zod';
import { generateUuidv7 } from '@/records/idsAndTimes';
import { isExternalUrl } from '@/text/links/vkRefs';
import { type Family, readBody, refuse } from '../family';
import { absoluteAddress, picture } from '../pictures/pictures';
import { getSettings } from '../settings';
import { getVk } from '../vk/getVk';
import type { Account } from '../world';

type LinkedPost = { text: string; photos: string[]; source_url: string; source_name: string };

/**
 * Takes a full address or a bare "wall-12_34", and also a wall named later in the address, as in
 * "vk.com/feed?w=wall-12_34". The anchors and \S keep out text that has other words around the
 * link.
 */
const VK_POST = /^(?:(?:https?:\/\/)?(?:\w+\.)?vk\.(?:com|ru)\/\S*)?wall(-?\d+)_(\d+)\S*$/;
/**
 * A name needs two characters so that the "c" of a private link can't pass for one:
 * "t.me/c/123/45" gives the channel "c/123" and the post 45, and "t.me/c/123" doesn't match.
 */
const TELEGRAM_POST = /^(?:https?:\/\/)?t\.me\/(?:s\/)?(c\/\d+|\w{2,})\/(\d+)\S*$/;

export const isVkPostLink = (text: string) => VK_POST.test(text.trim());

/** The post of VK that a link names. */
export function linkedVkPost(account: Account, link: string): LinkedPost | undefined {
  const { posts, communities, people } = getVk(account);
  // The whole match becomes NaN and is skipped. Without a match both numbers are undefined and no
  // post is found.
  const [, owner, id] = VK_POST.exec(link.trim())?.map(Number) ?? [];
  const post = posts.find((each) => each.owner_id === owner && each.id === id);
  if (!post) return undefined;
  const person = people.find((each) => each.id === owner);
  const photos = post.attachments.flatMap(({ type, photo }) =>
    type === 'photo' ? ((photo as { sizes: { url: string }[] }).sizes.at(-1)?.url ?? []) : [],
  );
  // Communities own walls under negative ids, so owner -12 is community 12. An owner found in
  // neither list leaves the name empty.
  return {
    text: post.text,
    photos,
    source_url: `https://vk.com/wall${owner}_${id}`,
    source_name:
      communities.find((each) => -each.id === owner)?.name ??
      (person ? `${person.first_name} ${person.last_name}` : ''),
  };
}

/** The text as it goes out to a wall: links to other sites get the UTM tags and the short form of the settings. */
export function withTrackedLinks(account: Account, text: string) {
  const { utm_enabled, shorten_links, ...settings } = getSettings(account);
  // Empty settings add no tag, and values are encoded: the source "vk" and the campaign "a b" give
  // "utm_source=vk&utm_campaign=a%20b".
  const tags = (['utm_source', 'utm_medium', 'utm_campaign'] as const)
    .flatMap((name) => (settings[name] ? `${name}=${encodeURIComponent(settings[name])}` : []))
    .join('&');
  // A link ends before a space, "|" or "]", which keeps VK's link markup whole, and its last
  // character must be a letter, digit or slash, so the full stop of a sentence stays outside.
  return text.replace(/https?:\/\/[^\s|\]]*[\p{L}\p{N}/]/gu, (link) => {
    if (!isExternalUrl(link)) return link;
    // Shortening comes first and replaces the whole address, so a short link shows no tags.
    if (shorten_links) return `https://vk.cc/${generateUuidv7().slice(-6)}`;
    const separator = link.includes('?') ? '&' : '?';
    return utm_enabled ? link.replace(/#|$/, (end) => `${separator}${tags}${end}`) : link;
  });
}

export const links: Family = (app) => {
  const Link = z.strictObject({ url: z.string().min(1) });

  app.post('/parse/vk', async (c) => {
    const { url } = await readBody(c, Link);
    return c.json(linkedVkPost(c.var.account, url) ?? refuse(404, 'Пост не найден в ВК'));
  });

  app.post('/parse/telegram', async (c) => {
    const { url } = await readBody(c, Link);
    const [, channel, id] = TELEGRAM_POST.exec(url.trim()) ?? [];
    if (!channel) refuse(422, 'Это не ссылка на пост в Телеграме');
    const isPrivate = channel.startsWith('c/');
    if (isPrivate && !getSettings(c.var.account).tg_api_id) refuse(400, 'Канал приватный');
    // The number picks the picture, so a link gives the same one each time: post 45 asks for
    // picture 5.
    const post: LinkedPost = {
      text: `Пост ${id} канала ${channel}: в выходные откроют новую набережную.`,
      photos: [absoluteAddress(picture('sea', Number(id) % 20))],
      source_url: `https://t.me/${channel}/${id}`,
      source_name: channel,
    };
    return c.json(post);
  });
};
