import type { HelpPageKey } from './helpTabs';

type HelpTopicEntry = {
  page: HelpPageKey;
  /** The text of a level-2 or level-3 heading of the page. */
  anchor?: string;
  title: string;
};

const topics = {
  team_invite: { page: 'team', anchor: 'Как принять приглашение', title: 'Вход для редакторов' },
  team: { page: 'team', title: 'Команда' },
  vk_token: { page: 'vk', anchor: 'Как войти через ВКонтакте', title: 'Вход ВКонтакте' },
  groups: { page: 'settings', anchor: 'Группы VK', title: 'Группы VK' },
  community_token: { page: 'vk', anchor: 'Ключ сообщества', title: 'Ключ сообщества' },
  secretary_bot: {
    page: 'secretary-bot',
    anchor: 'Переписка глазами подписчика',
    title: 'Бот-секретарь',
  },
  secretary_journal: {
    page: 'secretary-bot',
    anchor: 'Что делали люди',
    title: 'Что делали люди',
  },
  ord_settings: {
    page: 'settings',
    anchor: 'Маркировка рекламы (ОРД)',
    title: 'Маркировка рекламы',
  },
  garage_ad: { page: 'garage', anchor: 'Реклама и маркировка (ОРД)', title: 'Реклама в посте' },
  ord_reports: { page: 'ord-reports', title: 'ОРД-отчёты' },
  comment_guard: { page: 'comment-guard', title: 'Модератор' },
  birthday: { page: 'birthday', title: 'Поздравления' },
  cover: { page: 'cover', title: 'Обложка' },
  pinned: { page: 'pinned', title: 'Закреп' },
  narodmon: { page: 'narodmon', anchor: 'Настройка', title: 'Народмон' },
  parsers: { page: 'parsers', title: 'Парсеры' },
  parser_cron: { page: 'parsers', anchor: 'Расписание', title: 'Расписание парсера' },
  post_schedule: { page: 'creativity', anchor: 'Расписание', title: 'Расписание публикаций' },
  post_copyright: {
    page: 'garage',
    anchor: 'Источник (copyright)',
    title: 'Источник (copyright)',
  },
  post_replace_previous: {
    page: 'garage',
    anchor: 'На стене только последний пост серии',
    title: 'Последний пост серии',
  },
  post_mute_notifications: { page: 'garage', anchor: 'Без уведомлений', title: 'Без уведомлений' },
  post_watermark: { page: 'creativity', anchor: 'Дополнительные опции', title: 'Водяной знак' },
  story_target: {
    page: 'creativity',
    anchor: 'Куда: пост, пост + история, история',
    title: 'Куда публиковать',
  },
  story_link: { page: 'creativity', anchor: 'Кнопка-ссылка', title: 'Кнопка-ссылка' },
  stories_stats: { page: 'stats', anchor: 'Истории', title: 'Истории' },
} satisfies Record<string, HelpTopicEntry>;

export type HelpTopic = keyof typeof topics;

export const HELP_BEACONS: Record<HelpTopic, HelpTopicEntry> = topics;
