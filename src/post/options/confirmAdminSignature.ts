import { showConfirm } from '@/ui/showConfirm';

/** Asks for confirmation before the signature is switched on. */
export async function confirmAdminSignature(onAgree: () => void): Promise<void> {
  const isAgreed = await showConfirm({
    title: 'Показать подпись администратора?',
    message:
      'VK покажет имя пользователя, чей токен публикует запись. Это не подпись автора новости. Если вы ведете сообщество анонимно, не включайте эту опцию.',
    yes: 'Показать подпись',
    no: 'Не включать',
    isDestructive: true,
  });
  if (isAgreed) onAgree();
}
