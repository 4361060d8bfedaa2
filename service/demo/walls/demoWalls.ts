/*
 * Turns the entries of all walls into flat lists of posts and comments. demoWalls sorts each wall
 * and hands out ids; toPost and toComments then fill in the rest from the entry, its id and its
 * owner. Both rely on the numbering chosen there, so the start of 1200 and the step of 17 can't be
 * changed alone.
 */
import type { KeptComment, KeptPost } from '../../vk/vkRecords';
import { wallComment, wallPost } from '../../vk/wallRecords';
import { COAST, KITCHEN, RECIPES, SHELTER, TOWN } from '../communities';
import { daytime } from '../daytime';
import { FIRST_PERSON } from '../people';
import { archive, type WallEntry } from './archive';
import { kitchen } from './kitchen';
import { people } from './people';
import { shelter } from './shelter';
import { town } from './town';

const WALLS: [owner: number, entries: WallEntry[]][] = [
  [-KITCHEN, [...kitchen, ...archive('kitchen', 40)]],
  [-TOWN, [...town, ...archive('town', 140)]],
  [-SHELTER, [...shelter, ...archive('shelter', 20)]],
  ...people,
  [-COAST, archive('coast', 60, 0.2)],
  [-RECIPES, archive('recipes', 60, 0.3)],
];

export function demoWalls() {
  const posts: KeptPost[] = [];
  const comments: KeptComment[] = [];
  for (const [owner_id, entries] of WALLS) {
    // Newer posts have greater ids, and leave room for those of their comments.
    const ordered = entries.toSorted((a, b) => b.ago - a.ago);
    for (const [index, entry] of ordered.entries()) {
      // The step leaves 16 free numbers after each post, and toComments uses them from id + 1
      // upwards. An entry with more comments and replies than that would run into the next post's
      // id.
      const id = 1200 + index * 17;
      posts.push(toPost(entry, id, owner_id));
      comments.push(...toComments(entry, id, owner_id));
    }
  }
  return { posts, comments };
}

function toPost({ ago, text, attach, more }: WallEntry, id: number, owner_id: number) {
  // Gives 2 to 8. The first three ids, 1200, 1217 and 1234, give 2, 5 and 8, so neighbouring posts
  // differ clearly.
  const lively = 2 + ((id - 1200) % 7);
  const views = more?.views?.count ?? Math.round((90 + Math.min(text.length, 400)) * lively * 2.3);
  return wallPost({
    id,
    owner_id,
    date: daytime(ago),
    text,
    attachments: attach?.(owner_id) ?? [],
    likes: { count: Math.round(views / 31), user_likes: 0, can_like: 1 },
    reposts: { count: Math.round(views / 190) },
    views: { count: views },
    ...more,
  });
}

function toComments({ ago, comments = [] }: WallEntry, post_id: number, owner_id: number) {
  const made: KeptComment[] = [];
  const add = (person: number, fields: Partial<KeptComment>) => {
    // Counts replies too, and starts again at 1 for each post.
    const number = made.length + 1;
    // Comments follow the post at steps of 11 minutes, or a tenth of its age if that is less.
    // Under a post 40 minutes old they are 36, 32 and 28 minutes old, so the first ten never pass
    // the present.
    const comment = wallComment({
      id: post_id + number,
      owner_id,
      post_id,
      from_id: person === 0 ? owner_id : FIRST_PERSON + person,
      date: daytime(Math.round(ago - Math.min(11, ago / 10) * number)),
      likes: { count: (post_id + number) % 5, user_likes: 0, can_like: 1 },
      ...fields,
    });
    made.push(comment);
    return comment;
  };
  for (const [person, said, ...replies] of comments) {
    const asked = add(person, typeof said === 'string' ? { text: said } : said);
    // Shared by all replies of a thread, so each of them answers the opening comment.
    const answers = { reply_to_comment: asked.id, reply_to_user: asked.from_id };
    for (const [from, text] of replies) add(from, { text, ...answers });
  }
  return made;
}
