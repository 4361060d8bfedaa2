import { findDraftKeys } from '@/core/session/draftKeys';
import { useAuth } from '@/core/session/useAuth';
import { pluralize } from '@/ui/format/formatNumber';
import { showConfirm } from '@/ui/showConfirm';
import { draftKinds, POST } from './draftKinds';
import { isClearedDraft } from './draftStore';

type Question = { title: string; text: string; yes: string; act: () => void };

const signOutHere: Question = {
  title: 'Выйти из аккаунта?',
  text: 'Сообщества, посты и настройки останутся на сервере — войти можно тем же логином.',
  yes: 'Выйти',
  act: () => void useAuth.getState().logout(),
};

/** Asks before a sign-out, and names the drafts that it deletes. Another `question` can be asked instead. */
export async function askToSignOut({
  title,
  text,
  yes,
  act,
}: Question = signOutHere): Promise<void> {
  const message = [text, await describeLostDrafts()].filter(Boolean).join('\n\n');
  if (await showConfirm({ title, message, yes, isDestructive: true })) act();
}

/** Says which drafts a sign-out deletes from this phone; empty when there are none. */
export async function describeLostDrafts(): Promise<string> {
  const keys = await findDraftKeys(useAuth.getState().accessToken).catch(() => []);
  const areCleared = await Promise.all(keys.map(isClearedDraft));
  const unsaved = keys.filter((_, index) => !areCleared[index]);
  const names = Object.entries(draftKinds).flatMap(([kind, name]) =>
    unsaved.filter((key) => key.startsWith(`unsaved:${kind}:`)).map(() => name),
  );
  const count = names.filter((name) => name === POST).length;
  const lost = [
    count > 0 && pluralize(count, 'пост', 'поста', 'постов'),
    ...new Set(names.filter((name) => name !== POST)),
  ].filter(Boolean);
  return lost.length > 0
    ? `Несохранённое на этом телефоне удалится: ${lost.join(', ').replace(/, ([^,]*)$/, ' и $1')}.`
    : '';
}
