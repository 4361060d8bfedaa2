import { useAuth } from '@/core/session/useAuth';
import { showConfirm } from '@/ui/showConfirm';
import { describeLostDrafts } from './describeLostDrafts';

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
