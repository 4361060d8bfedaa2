/** The help pages, in the order of their chips; `endpoint` is a path of the service's API. */
export const HELP_TABS = [
  { key: 'start', label: 'Первые шаги', endpoint: '/docs/help/start' },
  { key: 'vk', label: 'ВКонтакте', endpoint: '/docs/help/vk' },
  { key: 'le', label: 'Le', endpoint: '/docs/help/le' },
  { key: 'garage', label: 'Гараж', endpoint: '/docs/help/garage' },
  { key: 'creativity', label: 'Креатив', endpoint: '/docs/help/creativity' },
  { key: 'parsers', label: 'Парсеры', endpoint: '/docs/help/parsers' },
  { key: 'parser-store', label: 'Магазин', endpoint: '/docs/help/parser-store' },
  { key: 'feed', label: 'Лента', endpoint: '/docs/help/feed' },
  { key: 'wall', label: 'Стена', endpoint: '/docs/help/wall' },
  { key: 'cover', label: 'Обложка', endpoint: '/docs/help/cover' },
  { key: 'pinned', label: 'Закреп', endpoint: '/docs/help/pinned' },
  { key: 'narodmon', label: 'Народмон', endpoint: '/docs/help/narodmon' },
  { key: 'comments', label: 'Комменты', endpoint: '/docs/help/comments' },
  { key: 'comment-guard', label: 'Модератор', endpoint: '/docs/help/comment-guard' },
  { key: 'messages', label: 'Сообщения', endpoint: '/docs/help/messages' },
  { key: 'secretary-bot', label: 'Бот', endpoint: '/docs/help/secretary-bot' },
  { key: 'birthday', label: 'Поздравления', endpoint: '/docs/help/birthday' },
  { key: 'settings', label: 'Настройки', endpoint: '/docs/help/settings' },
  { key: 'team', label: 'Команда', endpoint: '/docs/help/team' },
  { key: 'stats', label: 'Статистика', endpoint: '/docs/help/stats' },
  { key: 'ord-reports', label: 'ОРД', endpoint: '/docs/help/ord-reports' },
  { key: 'faq', label: 'FAQ', endpoint: '/docs/faq' },
  { key: 'terms', label: 'Термины', endpoint: '/docs/terms' },
] as const;

export type HelpPageKey = (typeof HELP_TABS)[number]['key'];

export const DEFAULT_HELP_TAB: HelpPageKey = 'le';

export function resolveInitialTab(page: string | undefined): HelpPageKey {
  return HELP_TABS.find((tab) => tab.key === page)?.key ?? DEFAULT_HELP_TAB;
}
