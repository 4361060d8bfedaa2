import { isDeepEqual } from '@/core/isDeepEqual';
import { mergeChanges } from '@/ui/form/mergeChanges';
import {
  buildWallEditAttachments,
  getWallAttachmentRef,
  isEditableWallAttachment,
  removeAccessKey,
} from '@/vk/wallAttachments';
import type { CommunityPost } from '../data/communityPost';
import { type EditedFields, toEditedFields, type WallPostEdit } from './editWallPost';
import type { WallPostFields } from './useWallPostForm';

const getEditableRefs = ({ attachments }: CommunityPost) =>
  attachments.filter(isEditableWallAttachment).map((each) => getWallAttachmentRef(each) ?? '');

const isSameRef = (one: string) => (other: string) =>
  removeAccessKey(one) === removeAccessKey(other);

const omitRefs = (refs: string[], removed: string[]) =>
  refs.filter((ref) => !removed.some(isSameRef(ref)));

const NAMES: Record<keyof EditedFields, string> = {
  text: 'текст',
  isClosed: 'доступ к комментариям',
  isSigned: 'подпись',
  isAd: 'пометку о рекламе',
  source: 'источник',
  topic: 'тематику',
};

/**
 * Three-way merge: applies the user's changes to the post as it is `now`. What a colleague has changed since
 * the editor was opened stays. `conflicts` names the fields that both have changed. `unconfirmed` is `mine`
 * of an earlier save whose outcome is unknown.
 */
export function mergeWallEdits(
  { post: opened, attachments, ...typed }: WallPostFields,
  now: CommunityPost,
  unconfirmed?: EditedFields,
): { edit: WallPostEdit; conflicts: string[]; mine: EditedFields } {
  const base = toEditedFields(opened);
  const theirs = toEditedFields(now);
  const bases = unconfirmed ? [base, unconfirmed] : [base];
  const mine = {
    ...typed,
    text: typed.text.trimEnd() === base.text ? base.text : typed.text,
    // VK keeps the source and the topic of a post that is saved without them.
    source: typed.source.trim() || base.source,
    topic: typed.topic || base.topic,
  };
  const keys = Object.keys(NAMES) as (keyof EditedFields)[];
  const isEditedByOthers = (key: keyof EditedFields) =>
    ![mine, ...bases].some((each) => isDeepEqual(each[key], theirs[key]));
  const conflicts = keys.filter(
    (key) => bases.some((each) => !isDeepEqual(mine[key], each[key])) && isEditedByOthers(key),
  );

  const [before, after] = [getEditableRefs(opened), attachments.map(({ vk_ref }) => vk_ref ?? '')];
  const removed = omitRefs(before, after);
  const current = getEditableRefs(now);
  const added = omitRefs(omitRefs(after, before), current);
  return {
    edit: {
      post: now,
      fields: mergeChanges(mine, bases, theirs),
      ...buildWallEditAttachments(now.attachments, [...omitRefs(current, removed), ...added]),
    },
    conflicts: conflicts.map((key) => NAMES[key]),
    mine,
  };
}

/** `names` are the `conflicts` of a merge. */
export const createConflictQuestion = (names: string[]) => ({
  title: 'Пост уже изменили',
  message: `Пока вы его правили, во ВКонтакте тоже изменили ${names.join(', ')}. Заменить вашим вариантом?`,
  yes: 'Заменить',
  isDestructive: true,
});
