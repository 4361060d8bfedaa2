import { unsavedKeysOf } from '@/core/session/unsavedKeys';
import { useAuth } from '@/core/session/useAuth';
import { pluralize } from '@/ui/text/pluralize';
import { readWork } from './unsavedWork';

/** What goes from this phone when the user signs out by choice; empty when nothing does. */
export async function unsavedNote(): Promise<string> {
  const keys = await unsavedKeysOf(useAuth.getState().accessToken).catch(() => []);
  const isOf = (base: string) => (key: string) => key.startsWith(`unsaved:${base}:`);
  const works = keys
    .filter((key) => !isOf('parser')(key))
    .map((key) => readWork({ key, isCurrent: () => true }));
  const posts = (await Promise.all(works)).flat().length;
  const lost = [
    posts > 0 && pluralize(posts, 'пост', 'поста', 'постов'),
    keys.some(isOf('parser')) && 'недописанный парсер',
    keys.some(isOf('settings')) && 'правки настроек',
  ].filter(Boolean);
  return lost.length > 0
    ? `Несохранённое на этом телефоне удалится: ${lost.join(', ').replace(/, ([^,]*)$/, ' и $1')}.`
    : '';
}
