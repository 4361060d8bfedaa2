import { quoteName } from '@/core/community/communityNames';
import { findDraftKeys } from '@/core/session/draftKeys';
import { useAuth } from '@/core/session/useAuth';
import { getDeviceItem } from '@/platform/store/deviceStore';
import { pluralize } from '@/ui/format/formatNumber';
import { showConfirm } from '@/ui/showConfirm';
import { draftKinds, POST } from './draftKinds';
import { readDraftAt } from './draftStore';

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
  const drafts = await Promise.all(
    keys.map(async (key) => ({ key, draft: await readDraftAt(key) })),
  );
  const unsaved = drafts.filter(({ draft }) => !draft?.isCleared);
  const kinds = await Promise.all(
    Object.entries(draftKinds).map(async ([kind, name]) => {
      const own = unsaved.filter(({ key }) => key.startsWith(`unsaved:${kind}:`));
      const groups = KINDS_OF_MESSAGES.includes(kind)
        ? await Promise.all(own.map(({ key }) => findMessageGroups(key)))
        : own.map(({ draft }) => draft?.groupNames ?? []);
      return { name, count: own.length, groups: [...new Set(groups.flat())] };
    }),
  );
  const posts = kinds.reduce((sum, { name, count }) => (name === POST ? sum + count : sum), 0);
  const others = kinds.flatMap(({ name, count, groups }) =>
    name && name !== POST && count > 0 ? addGroups(name, groups) : [],
  );
  const lost = [
    ...(posts > 0 ? [pluralize(posts, 'пост', 'поста', 'постов')] : []),
    ...new Set(others),
  ];
  const last = lost.pop();
  return last
    ? `Несохранённое на этом телефоне удалится: ${[lost.join(', '), last].filter(Boolean).join(' и ')}.`
    : '';
}

/** A community that is disconnected by now shows its drafts nowhere: its name tells which one to connect again. */
const addGroups = (name: string, groups: readonly string[]) =>
  groups.length > 0 ? `${name} (${groups.map(quoteName).join(', ')})` : name;

const KINDS_OF_MESSAGES = ['messages', 'answers'];

type MessageDraft = { groupName?: string; target?: { groupName?: string } };

async function findMessageGroups(key: string): Promise<string[]> {
  try {
    const drafts = Object.values<MessageDraft>(JSON.parse((await getDeviceItem(key)) ?? '{}'));
    return drafts.flatMap(({ groupName, target }) => groupName ?? target?.groupName ?? []);
  } catch {
    // A damaged draft must not keep anybody from signing out.
    return [];
  }
}
