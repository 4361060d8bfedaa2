import { quoteName } from '@/core/community/communityNames';
import { findDraftKeys } from '@/core/session/draftKeys';
import { useAuth } from '@/core/session/useAuth';
import { getDeviceItem } from '@/platform/store/deviceStore';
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
  const names = await Promise.all(
    Object.entries(draftKinds).flatMap(([kind, name]) =>
      unsaved
        .filter((key) => key.startsWith(`unsaved:${kind}:`))
        .map((key) => (name && KINDS_OF_MESSAGES.includes(kind) ? addGroups(name, key) : name)),
    ),
  );
  const count = names.filter((name) => name === POST).length;
  const lost = [
    count > 0 && pluralize(count, 'пост', 'поста', 'постов'),
    ...new Set(names.filter((name) => name !== POST)),
  ].filter(Boolean);
  const last = lost.pop();
  return last
    ? `Несохранённое на этом телефоне удалится: ${[lost.join(', '), last].filter(Boolean).join(' и ')}.`
    : '';
}

const KINDS_OF_MESSAGES = ['messages', 'answers'];

type MessageDraft = { groupName?: string; target?: { groupName?: string } };

/** Names the communities that write the messages: one that is disconnected by now shows them nowhere. */
async function addGroups(name: string, key: string): Promise<string> {
  try {
    const drafts = Object.values<MessageDraft>(JSON.parse((await getDeviceItem(key)) ?? '{}'));
    const groups = drafts.flatMap(({ groupName, target }) => groupName ?? target?.groupName ?? []);
    return groups.length > 0 ? `${name} (${[...new Set(groups)].map(quoteName).join(', ')})` : name;
  } catch {
    // A damaged draft must not keep anybody from signing out.
    return name;
  }
}
