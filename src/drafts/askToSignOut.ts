import { useAuth } from '@/core/session/useAuth';
import { showConfirm } from '@/ui/showConfirm';
import { unsavedNote } from './unsavedNote';

type Question = { title: string; text: string; yes: string; act: () => void };

const here: Question = {
  title: 'Выйти из аккаунта?',
  text: 'Сообщества, посты и настройки останутся на сервере — войти можно тем же логином.',
  yes: 'Выйти',
  act: () => void useAuth.getState().logout(),
};

/** Says what is lost on this phone before it signs out, here or wherever `question` says. */
export async function askToSignOut({ title, text, yes, act }: Question = here): Promise<void> {
  const message = [text, await unsavedNote()].filter(Boolean).join('\n\n');
  if (await showConfirm({ title, message, yes, isDestructive: true })) act();
}
