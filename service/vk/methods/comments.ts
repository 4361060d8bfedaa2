import { z } from 'zod';
import type { VkAttachment } from '@/records/vk/vk';
import { type Family, readBody, refuse } from '../../family';
import { communityNumber } from '../../garage/publishItem';
import { settingsOf } from '../../settings';
import { type Account, perAccount } from '../../world';
import { type Vk, vkOf } from '../vkOf';
import { type KeptComment, unixTime } from '../vkRecords';
import { authors, number, type VkMethods, VkRefusal } from './vkMethod';
import { findPost, isUnder } from './wall';

/** Comments by the `guid` that came with them: one guid makes one comment, however often it is sent. */
const sentOf = perAccount(() => new Map<string, number>());

type NewComment = Pick<KeptComment, 'owner_id' | 'post_id' | 'from_id' | 'text'>;

/** Comments are numbered anew on each wall. */
export const findComment = (vk: Vk, owner: number, number: number | undefined) =>
  vk.comments.find(({ id, owner_id }) => id === number && owner_id === owner);

/** The comment whose thread holds this one: VK keeps one level of threads. */
function rootOf(vk: Vk, comment: KeptComment): KeptComment {
  const answered = findComment(vk, comment.owner_id, comment.reply_to_comment);
  return answered ? rootOf(vk, answered) : comment;
}

export function addComment(vk: Vk, fields: NewComment, answered_id?: number) {
  const answered = findComment(vk, fields.owner_id, answered_id);
  const comment: KeptComment = {
    // Posts and comments share their numbers.
    id: Math.max(0, ...[...vk.posts, ...vk.comments].map(({ id }) => id)) + 1,
    date: unixTime(),
    attachments: [],
    likes: { count: 0, user_likes: 0, can_like: 1 },
    ...fields,
    ...(answered && { reply_to_comment: answered.id, reply_to_user: answered.from_id }),
  };
  vk.comments.push(comment);
  return comment;
}

function removeComment(vk: Vk, owner: number, id: number) {
  const comment = findComment(vk, owner, id);
  if (!comment || comment.deleted) return false;
  const isAnswered = vk.comments.some(
    ({ owner_id, reply_to_comment }) => owner_id === owner && reply_to_comment === id,
  );
  if (isAnswered) {
    Object.assign(comment, { deleted: true, text: '', from_id: 0, attachments: [] });
  } else {
    vk.comments.splice(vk.comments.indexOf(comment), 1);
  }
  return true;
}

function withParents(vk: Vk, comment: KeptComment) {
  const root = rootOf(vk, comment);
  return { ...comment, parents_stack: root === comment ? [] : [root.id] };
}

export const commentMethods: VkMethods = {
  'wall.getComments': {
    key: 'admin',
    run: (call) => {
      const { vk, params } = call;
      const post = findPost(call);
      const all = vk.comments.filter((comment) => isUnder(post, comment));
      const threadOf = (root: KeptComment) =>
        all.filter((each) => each !== root && rootOf(vk, each) === root);
      const above = params.comment_id
        ? findComment(vk, post.owner_id, number(params, 'comment_id'))
        : undefined;
      const level = above ? threadOf(above) : all.filter((each) => rootOf(vk, each) === each);
      if (params.sort === 'desc') level.reverse();
      const offset = number(params, 'offset', 0);
      const items = level.slice(offset, offset + number(params, 'count', 10)).map((comment) => {
        const replies = threadOf(comment);
        const items = replies.slice(0, number(params, 'thread_items_count', 0));
        return { ...withParents(vk, comment), thread: { count: replies.length, items } };
      });
      return {
        count: all.length,
        current_level_count: level.length,
        items,
        ...(Number(params.extended) && authors(vk, all)),
      };
    },
  },
  'wall.getComment': {
    key: 'admin',
    run: ({ vk, params }) => {
      const found = findComment(vk, number(params, 'owner_id'), number(params, 'comment_id'));
      if (!found)
        throw new VkRefusal(100, 'One of the parameters specified was missing or invalid');
      return { items: [withParents(vk, found)] };
    },
  },
  'wall.createComment': {
    key: 'any',
    run: (call) => {
      const { account, vk, params } = call;
      const sent = sentOf(account);
      const guid = params.guid ? String(params.guid) : undefined;
      const known = guid && sent.get(guid);
      if (known) return { comment_id: known };
      const post = findPost(call);
      if (post.comments_disabled) throw new VkRefusal(213, 'Access to status replies denied');
      if (!params.message && !params.attachments) {
        throw new VkRefusal(
          100,
          'One of the parameters specified was missing: message is undefined',
        );
      }
      const from = Number(params.from_group ?? call.group ?? 0);
      if (call.group && from !== call.group) throw new VkRefusal(15, 'Access denied');
      const comment = addComment(
        vk,
        {
          owner_id: post.owner_id,
          post_id: post.id,
          from_id: from ? -Math.abs(from) : (vk.people[0]?.id ?? 0),
          text: String(params.message ?? ''),
        },
        Number(params.reply_to_comment),
      );
      if (guid) sent.set(guid, comment.id);
      return { comment_id: comment.id };
    },
  },
  'wall.deleteComment': {
    key: 'admin',
    run: ({ vk, params }) => {
      const found = removeComment(vk, number(params, 'owner_id'), number(params, 'comment_id'));
      if (!found) throw new VkRefusal(104, 'Not found');
      return 1;
    },
  },
};

/** An attachment of VK as the service hands it out. */
function asRecord({ type, ...kinds }: VkAttachment) {
  const media = kinds[type] as { id: number; owner_id: number; title?: string; url?: string };
  const pictures = (kinds.photo ?? kinds.video ?? kinds.sticker ?? {}) as Record<
    'sizes' | 'image' | 'images',
    { url: string }[]
  >;
  const sizes = pictures.sizes ?? pictures.image ?? pictures.images ?? [];
  return {
    type,
    url: sizes.at(-1)?.url ?? media.url ?? '',
    preview_url: sizes[0]?.url,
    title: media.title,
    owner_id: media.owner_id,
    ...(type === 'video' && { video_id: media.id }),
    vk_ref: `${type}${media.owner_id}_${media.id}`,
  };
}

const DAY = 24 * 3600;

/** The community's recent comments in one feed, as the service itself gathers them. */
export const commentFeed: Family = (app) => {
  const community = (account: Account, group_id: string | undefined) => {
    const id = group_id ?? settingsOf(account).active_group_id ?? '';
    return communityNumber(account, id) ?? refuse(404, 'Сообщество не подключено');
  };

  app.get('/vk/wall-comments', (c) => {
    const { days = '1', group_id } = c.req.query();
    const group = community(c.var.account, group_id);
    const { comments, people } = vkOf(c.var.account);
    const feed = comments
      .filter(({ owner_id, from_id, deleted }) => owner_id === -group && from_id > 0 && !deleted)
      .filter(({ date }) => date > unixTime() - Number(days) * DAY)
      .sort((a, b) => b.date - a.date)
      .map(({ id, post_id, from_id, text, date, likes, attachments }) => {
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
    const vk = vkOf(c.var.account);
    if (!findComment(vk, -group, comment_id)) {
      refuse(404, 'Комментарий уже удалён');
    }
    const fields = { owner_id: -group, post_id, from_id: -group, text: message };
    return c.json({ comment_id: addComment(vk, fields, comment_id).id });
  });

  app.delete('/vk/wall-comments/:id{\\d+}', (c) => {
    const group = community(c.var.account, c.req.query('group_id'));
    if (!removeComment(vkOf(c.var.account), -group, Number(c.req.param('id')))) {
      refuse(404, 'Комментарий уже удалён');
    }
    return c.json({ ok: true });
  });

  app.post('/vk/post-previews', async (c) => {
    const shape = z.strictObject({ group_id: z.string(), post_ids: z.array(z.int()) });
    const { group_id, post_ids } = await readBody(c, shape);
    const group = community(c.var.account, group_id);
    const found = vkOf(c.var.account).posts.filter(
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
    const { comments, people, communities } = vkOf(c.var.account);
    const all = comments.filter((each) => each.owner_id === owner_id && each.post_id === post_id);
    const page = all.slice(offset, offset + count).map((comment) => {
      const { id, from_id, date, text, likes, attachments, reply_to_comment } = comment;
      const person = people.find((each) => each.id === from_id);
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
    const next = offset + page.length;
    const next_from = next < all.length ? String(next) : null;
    return c.json({ comments: page, total_count: all.length, next_from });
  });
};
