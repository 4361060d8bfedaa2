/*
 * Serves the comment screens from the account's VK records: a feed of recent comments over one
 * community's wall, replies, deletions, text previews of posts and a paged list of the comments
 * under one post. Most handlers first resolve the community's number and then match owner_id
 * against its negation, since walls of communities have negative owners. Replies and deletions go
 * through the shared comment functions, which change the same comments array that the feed and the
 * list read. The paged list takes an owner_id directly, so it needs no community.
 */
import { z } from 'zod';
import { type Family, readBody, refuse } from '../family';
import { getSettings } from '../settings';
import type { Account } from '../world';
import { asRecord } from './attachments';
import { communityNumber, getVk } from './getVk';
import { addComment, findComment, removeComment } from './methods/comments';
import { unixTime } from './vkRecords';

/**
 * In seconds, because the dates of VK records are Unix seconds and not milliseconds.
 */
const DAY = 24 * 3600;

/** The community's recent comments in one feed, as the service itself gathers them. */
export const commentFeed: Family = (app) => {
  // Without a group_id the active community of the settings is used. An unlisted but numeric id
  // still passes, because communityNumber falls back to the number itself; an id that gives no
  // number ends in a 404.
  const community = (account: Account, group_id: string | undefined) => {
    const id = group_id ?? getSettings(account).active_group_id ?? '';
    return communityNumber(account, id) ?? refuse(404, 'Сообщество не подключено');
  };

  app.get('/vk/wall-comments', (c) => {
    const { days = '1', group_id } = c.req.query();
    const group = community(c.var.account, group_id);
    const { comments, people } = getVk(c.var.account);
    // For community 5 this keeps owner_id -5. A positive from_id leaves out what communities
    // wrote, including this one's own replies. The filters make a new array, so the sort does not
    // reorder the shared one.
    const feed = comments
      .filter(({ owner_id, from_id, deleted }) => owner_id === -group && from_id > 0 && !deleted)
      .filter(({ date }) => date > unixTime() - Number(days) * DAY)
      .sort((a, b) => b.date - a.date)
      .map(({ id, post_id, from_id, text, date, likes, attachments }) => {
        // The author may be absent from people; the names are then empty and the photo is null,
        // but the comment stays in the feed.
        const author = people.find((person) => person.id === from_id);
        return {
          comment_id: id,
          post_id,
          group_id: String(group),
          from_id,
          author_first_name: author?.first_name ?? '',
          author_last_name: author?.last_name ?? '',
          author_photo_url: author?.photo_100 ?? null,
          text,
          date,
          likes_count: likes.count,
          attachments: attachments.map(asRecord),
        };
      });
    return c.json(feed);
  });

  app.post('/vk/wall-comments/reply', async (c) => {
    const shape = z.strictObject({
      group_id: z.string(),
      post_id: z.int(),
      comment_id: z.int(),
      message: z.string().min(1),
    });
    const { group_id, post_id, comment_id, message } = await readBody(c, shape);
    const group = community(c.var.account, group_id);
    const vk = getVk(c.var.account);
    // Checked before adding, because addComment would quietly store a comment outside any thread
    // if it did not find the answered one.
    if (!findComment(vk, -group, comment_id)) {
      refuse(404, 'Комментарий уже удалён');
    }
    // A negative from_id makes the community the author.
    const fields = { owner_id: -group, post_id, from_id: -group, text: message };
    return c.json({ comment_id: addComment(vk, fields, comment_id).id });
  });

  app.delete('/vk/wall-comments/:id{\\d+}', (c) => {
    const group = community(c.var.account, c.req.query('group_id'));
    // The route admits only digits, so Number cannot give NaN here. A comment that is already
    // marked as deleted counts as missing too, so a second deletion gets the 404.
    if (!removeComment(getVk(c.var.account), -group, Number(c.req.param('id')))) {
      refuse(404, 'Комментарий уже удалён');
    }
    return c.json({ ok: true });
  });

  app.post('/vk/post-previews', async (c) => {
    const shape = z.strictObject({ group_id: z.string(), post_ids: z.array(z.int()) });
    const { group_id, post_ids } = await readBody(c, shape);
    const group = community(c.var.account, group_id);
    // Ids without a post are left out of the answer instead of being refused, and an empty list
    // gives an empty object.
    const found = getVk(c.var.account).posts.filter(
      ({ owner_id, id }) => owner_id === -group && post_ids.includes(id),
    );
    return c.json(Object.fromEntries(found.map(({ id, text }) => [id, text])));
  });

  app.post('/parsers/post-comments', async (c) => {
    const shape = z.strictObject({
      owner_id: z.int(),
      post_id: z.int(),
      offset: z.int().default(0),
      count: z.int().default(50),
    });
    const { owner_id, post_id, offset, count } = await readBody(c, shape);
    const { comments, people, communities } = getVk(c.var.account);
    const all = comments.filter((each) => each.owner_id === owner_id && each.post_id === post_id);
    const page = all.slice(offset, offset + count).map((comment) => {
      const { id, from_id, date, text, likes, attachments, reply_to_comment } = comment;
      const person = people.find((each) => each.id === from_id);
      // Authors that are communities have negative ids: from_id -7 is community 7.
      const group = communities.find((each) => each.id === -from_id);
      return {
        comment_id: id,
        from_id,
        author_name: person ? `${person.first_name} ${person.last_name}` : (group?.name ?? ''),
        author_photo_url: (person ?? group)?.photo_100 ?? null,
        date,
        text,
        photos: attachments
          .filter(({ type }) => type === 'photo')
          .map((each) => asRecord(each).url),
        sticker_url:
          attachments.filter(({ type }) => type === 'sticker').map(asRecord)[0]?.url ?? null,
        likes: likes.count,
        is_reply: Boolean(reply_to_comment),
      };
    });
    // Counts what was really returned. Of 120 comments, offset 50 and count 50 give "100"; offset
    // 100 then returns 20 comments, next is 120, and null ends the paging.
    const next = offset + page.length;
    const next_from = next < all.length ? String(next) : null;
    return c.json({ comments: page, total_count: all.length, next_from });
  });
};
