export const POST = 'пост';

/** What this device can hold unsaved, in the words of the question before a sign-out. */
export const unsavedKinds = {
  creativity_draft_backup: POST,
  creativity_shared_draft_backup: POST,
  wall_post: POST,
  vk_post: POST,
  pin: POST,
  templates: 'правки шаблонов',
  button: 'кнопка ИИ',
  home_links: 'ссылки на главной',
  parser: 'недописанный парсер',
  settings: 'правки настроек',
  telegram: 'настройки Telegram',
  answers: 'недописанные ответы',
  support: 'сообщение в поддержку',
  // It has gone out; nothing of the user's is lost with it.
  suggested_story: null,
};

export type UnsavedKind = keyof typeof unsavedKinds;
