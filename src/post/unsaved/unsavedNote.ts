/*
 * Builds the sentence that tells, before a sign-out, which unsaved work on the device will go.
 * Stored keys are split in two: the kinds in `others` are only checked for presence and named,
 * while the works under the remaining keys are read and counted as posts.
 */
import { unsavedKeysOf } from '@/core/session/unsavedKeys';
import { useAuth } from '@/core/session/useAuth';
import { pluralize } from '@/ui/text/pluralize';
import { readWork } from './unsavedWork';

/** All else is posts. */
const others = {
  templates: 'правки шаблонов',
  button: 'кнопка ИИ',
  home_links: 'ссылки на главной',
  parser: 'недописанный парсер',
  settings: 'правки настроек',
  answers: 'недописанные ответы',
};

/** What goes from this phone when the user signs out by choice; empty when nothing does. */
export async function unsavedNote(): Promise<string> {
  // A failed lookup counts as no keys, so the note comes out empty instead of rejecting.
  const keys = await unsavedKeysOf(useAuth.getState().accessToken).catch(() => []);
  const isOf = (base: string) => (key: string) => key.startsWith(`unsaved:${base}:`);
  const works = keys
    .filter((key) => !Object.keys(others).some((base) => isOf(base)(key)))
    .map((key) => readWork({ key, isCurrent: () => true }));
  const posts = (await Promise.all(works)).flat().length;
  const lost = [
    posts > 0 && pluralize(posts, 'пост', 'поста', 'постов'),
    ...Object.entries(others).map(([base, name]) => keys.some(isOf(base)) && name),
  ].filter(Boolean);
  // The last comma turns into "и": three names read "a, b и c", and a single name stays as it is.
  return lost.length > 0
    ? `Несохранённое на этом телефоне удалится: ${lost.join(', ').replace(/, ([^,]*)$/, ' и $1')}.`
    : '';
}
