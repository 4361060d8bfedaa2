import type { VkAuthState } from '@/core/vkSetup/vkAuthState';

export const LEAD =
  'Чтобы Razude публиковала в ваши сообщества, войдите через ВКонтакте. Откроется сайт ВКонтакте: вы выберете страницу, нажмёте «Разрешить» и подтвердите, что подключаете свою Razude. Пароль вы вводите на сайте ВКонтакте, не в Razude.';
export const PREPARE =
  'Если в браузере телефона вы не вошли во ВКонтакте, сайт попросит пароль и пришлёт код в СМС. Забыли пароль — восстановите его в приложении ВКонтакте и вернитесь сюда.';
export const REVOKE_HINT =
  'Доступ можно отозвать в любой момент: ВКонтакте → Настройки → Безопасность → Подключённые сервисы → Razude.';
const LEGACY_TEXT =
  'Войдите через ВКонтакте: доступ будет обновляться сам, а отозвать его можно в настройках ВКонтакте.';

export const WAITING_TEXT = 'Ждём ответ ВКонтакте…';
export const CANCELLED_TEXT = 'Вход отменён. Нажмите кнопку ещё раз, когда будете готовы.';
export const TIMEOUT_TEXT =
  'Не дождались ответа ВКонтакте. Если вы нажали «Да, это я» — нажмите «Проверить», если нет — войдите ещё раз.';
export const START_FAILED_TEXT = 'Не удалось начать вход. Проверьте интернет и попробуйте ещё раз.';
export const OPEN_FAILED_TEXT = 'Не удалось открыть браузер. Попробуйте ещё раз.';

export const LOGGED_IN_AS = 'Вы вошли как';
export const NOT_ME = 'Это не я';
export const CAN_PREFIX = 'Razude может: ';
export const NO_RIGHTS_PREFIX = 'У этой страницы нет прав в сообществах: ';
export const STATS_IN_VK_TEXT = 'Статистика сообщества откроется во ВКонтакте';
export const AUTO_REFRESH_TEXT = 'Доступ обновляется сам';

export const BUTTON_LOGIN = 'Войти через ВКонтакте';
export const BUTTON_SWITCH_ACCOUNT = 'Сменить аккаунт ВК';
export const BUTTON_CHECK = 'Проверить';
export const BUTTON_CANCEL = 'Отмена';
export const BUTTON_DISCONNECT = 'Отключить ВКонтакте';
export const BUTTON_OPEN_VK = 'Открыть ВКонтакте';

export const DISCONNECT_TITLE = 'Отключить ВКонтакте?';
export const DISCONNECT_CONFIRM =
  'Публикации по расписанию, парсеры и статистика остановятся, пока вы не войдёте снова.';

export const BLOCKED_TEXT =
  'ВКонтакте приостановил вашу страницу и просит подтвердить, что это вы. Страница и сообщества целы. Откройте ВКонтакте, подтвердите номер и задайте новый пароль, затем войдите через ВКонтакте снова в Настройках. Напишите нам — настроим вместе, чтобы снизить риск повтора.';
const RELOGIN_TEXT =
  'Вход ВКонтакте истёк. Войдите снова — это минута. Публикации по расписанию ждут.';
const INVALID_TEXT = 'Доступ ВКонтакте не работает. Войдите через ВКонтакте, чтобы продолжить.';
export const RELOGIN_BANNER_TEXT = 'Войдите снова — это минута. Публикации по расписанию ждут.';
export const INVALID_BANNER_TEXT = 'Войдите через ВКонтакте, чтобы продолжить.';

/** What the user reads where he can log in; `isBroken` if the stored login no longer works. */
export const LOGIN_STATE_TEXTS: Record<VkAuthState, { text: string; isBroken?: boolean }> = {
  none: { text: LEAD },
  vkid: { text: LEAD },
  legacy: { text: LEGACY_TEXT },
  relogin: { text: RELOGIN_TEXT, isBroken: true },
  invalid: { text: INVALID_TEXT, isBroken: true },
  blocked: { text: BLOCKED_TEXT, isBroken: true },
};

/** What a user meets on VK's site, step by step. */
export const HOW_TO_CARDS = [
  {
    title: 'Разрешить',
    text: 'На странице будет написано «Razude» и список того, к чему вы даёте доступ: публикации, фото, истории, файлы, видео, сообщества. Нажмите «Разрешить».',
  },
  {
    title: 'Да, это я',
    text: 'Razude покажет, какая страница ВКонтакте подключается к какому аккаунту Razude. Проверьте, что это ваш аккаунт, и нажмите «Да, это я». Если на телефоне несколько страниц ВКонтакте — выберите ту, где вы администратор или редактор сообщества.',
  },
  {
    title: 'Готово',
    text: 'Браузер вернёт вас в Razude сам. Не вернул — закройте вкладку крестиком: Razude под ней и уже знает, что вы вошли.',
  },
] as const;

export function vkLoginErrorText(code: string): string {
  switch (code) {
    case 'expired':
      return 'Ссылка устарела. Нажмите «Войти через ВКонтакте» ещё раз.';
    case 'exchange':
      return 'ВКонтакте не подтвердил вход. Попробуйте ещё раз через минуту.';
    case 'dead':
      return 'ВКонтакте приостановил вашу страницу или не принял вход. Откройте ВКонтакте, подтвердите, что это вы, и войдите ещё раз.';
    case 'overwritten':
      return 'Другое устройство вернуло прежние настройки, и вход не сохранился. Войдите ещё раз.';
    default:
      return 'Не получилось войти. Попробуйте ещё раз через минуту.';
  }
}

const SCOPE_TEXTS = {
  wall: 'публиковать записи и работать с предложкой',
  photos: 'загружать фото и менять обложку',
  stories: 'выпускать истории',
  docs: 'прикладывать файлы',
  video: 'добавлять видео',
  groups: 'видеть ваши сообщества',
  stats: 'показывать статистику сообщества',
};

/** What VK's access rights let the app do, in words. */
export function describeVkScopes(scopes: readonly string[]): string[] {
  return Object.entries(SCOPE_TEXTS).flatMap(([scope, phrase]) =>
    scopes.includes(scope) ? phrase : [],
  );
}
