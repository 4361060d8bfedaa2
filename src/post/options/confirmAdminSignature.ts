import { showConfirm } from '@/ui/showConfirm';
import type { OptionsEnv } from './OptionProps';

const OWN =
  'VK покажет имя пользователя, чей токен публикует запись. Это не подпись автора новости. Если вы ведете сообщество анонимно, не включайте эту опцию.';
/** The posts of a team are published with its owner's sign-in, and the app doesn't know his name. */
const OWNERS =
  'Читатели увидят имя владельца команды, а не ваше. Это не подпись автора новости. Если владелец ведёт сообщество анонимно, не включайте эту опцию.';

/** Asks for confirmation before the signature is switched on. */
export async function confirmAdminSignature(
  onAgree: () => void,
  env?: Pick<OptionsEnv, 'teamName'>,
): Promise<void> {
  const isAgreed = await showConfirm({
    title: 'Показать подпись администратора?',
    message: env?.teamName ? OWNERS : OWN,
    yes: 'Показать подпись',
    no: 'Не включать',
    isDestructive: true,
  });
  if (isAgreed) onAgree();
}
