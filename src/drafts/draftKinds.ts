export const POST = 'пост';

/** All kinds of drafts, and their names in the question before a sign-out; null for one that it doesn't mention. */
export const draftKinds = {
  creativity_draft_backup: POST,
  creativity_shared_draft_backup: POST,
  wall_post: 'правки постов на стене',
  vk_post: POST,
  pin: 'правки закрепа',
  templates: 'правки шаблонов',
  button: 'правки кнопки ИИ',
  home_links: 'ссылки на главной',
  notes: 'недописанные заметки',
  shortcut: 'правки ярлыка',
  parser: 'недописанный парсер',
  settings: 'правки настроек',
  removed_communities: 'правки отключённых сообществ',
  bot: 'правки бота',
  telegram: 'правки настроек Telegram',
  narodmon: 'правки настроек Народмона',
  guard: 'правки правил модератора',
  cover: 'правки обложки',
  birthday: 'правки поздравлений',
  answers: 'недописанные ответы',
  ord_report: 'данные акта ОРД',
  team: 'название новой команды',
  messages: 'недописанные сообщения',
  order_messages: 'недописанные сообщения о заказах',
  parser_order: 'недописанная заявка на парсер',
  support: 'сообщение в поддержку',
  team_invitation: 'приглашение в команду',
  // These only mark a story that is published already, and posts that exist, so the user loses nothing.
  suggested_story: null,
  series_hours: null,
};

export type DraftKind = keyof typeof draftKinds;

/** The kinds whose drafts have the id of a community, or of a post on its wall. */
export const communityKinds: readonly DraftKind[] = [
  'wall_post',
  'pin',
  'bot',
  'guard',
  'cover',
  'birthday',
];

/** The kinds whose drafts can hold keys or passwords, and are therefore encrypted. */
export const secretKinds: readonly DraftKind[] = [
  'settings',
  'removed_communities',
  'telegram',
  'narodmon',
];
