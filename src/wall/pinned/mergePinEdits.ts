import { omitAttachments } from '@/post/media/mediaState';
import { mergeChanges } from '@/ui/form/mergeChanges';
import type { Pinned } from './pinnedPost';
import { type PinFields, type PinForm, toPinFields } from './usePinForm';

const NAMES = { text: 'текст', source: 'источник' };

/**
 * Three-way merge: applies the user's changes to the pinned post as it is `now`. `conflicts` names the fields that a
 * colleague has changed too. A different post that he has pinned is replaced as a whole.
 */
export function mergePinEdits(
  mine: PinFields,
  { id, fields: base }: PinForm['extra']['begun'],
  now: Pinned,
): { fields: PinFields; conflicts: string[] } {
  if (!now.post) return { fields: mine, conflicts: [] };
  const theirs = toPinFields(now);
  const isSame = (name: keyof typeof NAMES, one: PinFields, other: PinFields) =>
    one[name].trim() === other[name].trim();
  // The server renews a post under a new id, but with the same text.
  const isOther = now.post.id !== id && !isSame('text', theirs, base);
  if (isOther) {
    return { fields: mine, conflicts: isSame('text', theirs, mine) ? [] : [NAMES.text] };
  }
  const names = Object.keys(NAMES) as (keyof typeof NAMES)[];
  const conflicts = names.filter(
    (name) => !isSame(name, mine, base) && ![mine, base].some((each) => isSame(name, each, theirs)),
  );
  const removed = omitAttachments(base.attachments, mine.attachments);
  const added = omitAttachments(mine.attachments, base.attachments, theirs.attachments);
  const attachments = [...omitAttachments(theirs.attachments, removed), ...added];
  return {
    fields: { ...mergeChanges(mine, [base], theirs), attachments },
    conflicts: conflicts.map((name) => NAMES[name]),
  };
}
