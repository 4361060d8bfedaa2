/*
 * Holds VK's comment methods together with the functions for adding and removing that other
 * handlers share. Comments lie in one flat array and a reply knows only the comment it answers, so
 * threads are worked out at each read by following these links to a root. Creating goes from the
 * guid check through the refusals to addComment, and only then is the guid remembered. Deleting
 * may leave an emptied comment behind to hold its thread together.
 */
import { perAccount } from '../../world';
import { nextNumber, type Vk } from '../getVk';
import { type KeptComment, unixTime } from '../vkRecords';
import { wallComment } from '../wallRecords';
import { authors, checkRights, number, type VkMethods, VkRefusal } from './vkMethod';
import { findPost, isUnder } from './wall';

/** Comments by the `guid` that came with them: one guid makes one comment, however often it is sent. */
const getSentComments = perAccount(() => new Map<string, number>());

type NewComment = Pick<KeptComment, 'owner_id' | 'post_id' | 'from_id' | 'text'>;

/** Finds a comment by its id, which is unique only within one wall. */
export const findComment = (vk: Vk, owner: number, number: number | undefined) =>
  vk.comments.find(({ id, owner_id }) => id === number && owner_id === owner);

/** The comment whose thread holds this one: VK keeps one level of threads. */
function findThreadRoot(vk: Vk, comment: KeptComment): KeptComment {
  // A comment that answers nothing, or something no longer stored, is its own root. If 12 answers
  // 11 and 11 answers 10, the root of 12 is 10. The links must not form a loop; addComment keeps
  // to that by linking only to stored comments.
  const answered = findComment(vk, comment.owner_id, comment.reply_to_comment);
  return answered ? findThreadRoot(vk, answered) : comment;
}

export function addComment(vk: Vk, fields: NewComment, answered_id?: number) {
  // An id that is undefined, NaN or unknown finds nothing, and the comment then starts a thread of
  // its own.
  const answered = findComment(vk, fields.owner_id, answered_id);
  const comment = wallComment({
    id: nextNumber(vk, fields.owner_id),
    date: unixTime(),
    ...fields,
    ...(answered && { reply_to_comment: answered.id, reply_to_user: answered.from_id }),
  });
  vk.comments.push(comment);
  return comment;
}

export function removeComment(vk: Vk, owner: number, id: number) {
  const comment = findComment(vk, owner, id);
  if (!comment || comment.deleted) return false;
  const isAnswered = vk.comments.some(
    ({ owner_id, reply_to_comment }) => owner_id === owner && reply_to_comment === id,
  );
  if (isAnswered) {
    // An answered comment stays as an empty shell. Without it findThreadRoot would stop at the
    // replies, and each would turn into a root.
    Object.assign(comment, { deleted: true, text: '', from_id: 0, attachments: [] });
  } else {
    vk.comments.splice(vk.comments.indexOf(comment), 1);
  }
  return true;
}

function withParents(vk: Vk, comment: KeptComment) {
  const root = findThreadRoot(vk, comment);
  // At most one id, the root, however long the chain of replies is.
  return { ...comment, parents_stack: root === comment ? [] : [root.id] };
}

export const commentMethods: VkMethods = {
  'wall.getComments': {
    key: 'admin',
    run: (call) => {
      const { vk, params } = call;
      const post = findPost(call);
      const all = vk.comments.filter((comment) => isUnder(post, comment));
      // Gathers replies at any depth into one flat list. For a comment that is itself a reply the
      // list is empty, because no root is equal to it.
      const getThread = (root: KeptComment) =>
        all.filter((each) => each !== root && findThreadRoot(vk, each) === root);
      const above = params.comment_id
        ? findComment(vk, post.owner_id, number(params, 'comment_id'))
        : undefined;
      const level = above
        ? getThread(above)
        : all.filter((each) => findThreadRoot(vk, each) === each);
      // The filters above have made a new array, so reversing it leaves the stored order alone.
      if (params.sort === 'desc') level.reverse();
      const offset = number(params, 'offset', 0);
      const items = level.slice(offset, offset + number(params, 'count', 10)).map((comment) => {
        const replies = getThread(comment);
        // The default of 0 sends no replies, but the thread's count still tells how many there
        // are.
        const items = replies.slice(0, number(params, 'thread_items_count', 0));
        return { ...withParents(vk, comment), thread: { count: replies.length, items } };
      });
      // One root with two replies gives count 3 and current_level_count 1.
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
      const sent = getSentComments(account);
      const guid = params.guid ? String(params.guid) : undefined;
      // A repeated guid is answered with the first comment's id before the post is even looked up.
      // Testing for truth is enough, because nextNumber begins at 1.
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
      // An explicit from_group wins, then the community of the key; 0 means a person, and the
      // first of people becomes the author.
      const from = Number(params.from_group ?? call.group ?? 0);
      // With a community's key only that community may be the author.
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
      // Stored only after success, so a refused comment can be sent again with the same guid.
      if (guid) sent.set(guid, comment.id);
      return { comment_id: comment.id };
    },
  },
  'wall.deleteComment': {
    key: 'admin',
    run: (call) => {
      const owner = number(call.params, 'owner_id');
      checkRights(call, owner);
      const found = removeComment(call.vk, owner, number(call.params, 'comment_id'));
      if (!found) throw new VkRefusal(104, 'Not found');
      return 1;
    },
  },
};
