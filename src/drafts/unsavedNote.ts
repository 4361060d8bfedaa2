/*
 * Builds the warning shown before a sign-out from the keys of unsaved work. Keys of posts are read
 * to count the works in them, while other kinds add just their name.
 */
import { findUnsavedKeys } from '@/core/session/unsavedKeys';
import { useAuth } from '@/core/session/useAuth';
import { pluralize } from '@/ui/format/pluralize';
import { POST, unsavedKinds } from './unsavedKinds';
import { readWork } from './unsavedWork';

/** What goes from this phone when the user signs out by choice; empty when nothing does. */
export async function unsavedNote(): Promise<string> {
  // If the lookup fails, the note is empty instead of rejecting.
  const keys = await findUnsavedKeys(useAuth.getState().accessToken).catch(() => []);
  const left = Object.entries(unsavedKinds).flatMap(([kind, name]) =>
    keys.filter((key) => key.startsWith(`unsaved:${kind}:`)).map((key) => ({ key, name })),
  );
  const posts = left.filter(({ name }) => name === POST);
  const works = posts.map(({ key }) => readWork({ key, isCurrent: () => true }));
  const count = (await Promise.all(works)).flat().length;
  // The filter drops a zero count, the posts already counted and kinds whose name is null.
  const lost = [
    count > 0 && pluralize(count, 'пост', 'поста', 'постов'),
    ...left.map(({ name }) => name !== POST && name),
  ].filter(Boolean);
  return lost.length > 0
    ? `Несохранённое на этом телефоне удалится: ${lost.join(', ').replace(/, ([^,]*)$/, ' и $1')}.`
    : '';
}
