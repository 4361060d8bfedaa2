import { showAlert } from '@/platform/dialogs/alert';

/** Asks before the signature is switched on; switching it off needs no question. */
export function confirmAdminSignature(onPress: () => void): void {
  showAlert(
    'Показать подпись администратора?',
    'VK покажет имя пользователя, чей токен публикует запись. Это не подпись автора новости. Если вы ведете сообщество анонимно, не включайте эту опцию.',
    [
      { text: 'Не включать', style: 'cancel' },
      { text: 'Показать подпись', style: 'destructive', onPress },
    ],
  );
}
