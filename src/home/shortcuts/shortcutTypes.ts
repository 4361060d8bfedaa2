/** What the editor asks for beside the name. */
type Choice = 'url' | 'parser' | 'template' | 'group';

export type ShortcutType = {
  /** Stored as `shortcut_type`. */
  key: string;
  label: string;
  description: string;
  category: 'publish' | 'nav' | 'tools';
  asksFor?: Choice;
  /** Can't be saved without a community, and is called like it. */
  requiresGroup?: boolean;
  /** Only for accounts that mark advertisements. */
  requiresOrd?: boolean;
};

export const CATEGORIES = [
  { key: 'publish', title: 'Публикация' },
  { key: 'nav', title: 'Навигация' },
  { key: 'tools', title: 'Инструменты' },
] as const;

/** What a shortcut can do, as the editor offers it; `useShortcutActions` does it. */
export const TYPES: readonly ShortcutType[] = [
  {
    key: 'create_post',
    label: 'Создать пост',
    description: 'Перейти к созданию поста',
    category: 'publish',
  },
  {
    key: 'clipboard_post',
    label: 'Пост из буфера',
    description: 'Новый пост с текстом из буфера обмена',
    category: 'publish',
  },
  {
    key: 'publish_next',
    label: 'Опубликовать следующий',
    description: 'Отправить следующий пост из гаража',
    category: 'publish',
  },
  {
    key: 'open_vk_group',
    label: 'Группа ВК',
    description: 'Открыть группу в браузере',
    category: 'nav',
    asksFor: 'url',
  },
  {
    key: 'group_stats',
    label: 'Статистика',
    description: 'Перейти к статистике',
    category: 'nav',
  },
  { key: 'trash', label: 'Корзина', description: 'Открыть корзину', category: 'nav' },
  {
    key: 'open_url',
    label: 'Ссылка',
    description: 'Открыть URL в браузере',
    category: 'nav',
    asksFor: 'url',
  },
  {
    key: 'run_parser',
    label: 'Запуск парсера',
    description: 'Запустить парсер одним тапом',
    category: 'tools',
    asksFor: 'parser',
  },
  {
    key: 'open_template',
    label: 'Шаблон',
    description: 'Открыть шаблон для публикации',
    category: 'tools',
    asksFor: 'template',
  },
  {
    key: 'community_messages',
    label: 'Сообщения',
    description: 'Сообщения сообщества VK',
    category: 'nav',
    asksFor: 'group',
  },
  {
    key: 'switch_group',
    label: 'Сообщество',
    description: 'Сделать выбранное сообщество активным',
    category: 'nav',
    asksFor: 'group',
    requiresGroup: true,
  },
  {
    key: 'ord_reports',
    label: 'ОРД-отчёты',
    description: 'Акты и статистика по рекламе',
    category: 'nav',
    requiresOrd: true,
  },
  {
    key: 'pinned_post',
    label: 'Закреп',
    description: 'Управление закреплённой записью',
    category: 'tools',
  },
  {
    key: 'cover_editor',
    label: 'Обложка',
    description: 'Редактор текста на обложке',
    category: 'tools',
  },
  {
    key: 'narodmon',
    label: 'Народмон',
    description: 'Датчики и переменные',
    category: 'tools',
  },
  {
    key: 'check_update',
    label: 'Обновление',
    description: 'Проверить, вышла ли новая версия',
    category: 'tools',
  },
];

export const findType = (key: string) => TYPES.find((type) => type.key === key);

/** Shorter words for the list, and a type that can't be made any more. */
const OWN_SUBTITLES: Partial<Record<string, string>> = {
  publish_next: 'Отправить следующий из гаража',
  group_stats: 'Просмотр статистики',
  switch_group: 'Сделать сообщество активным',
  reach_calculator: 'Прогноз охвата',
};

/** What the list of shortcuts says under a name. */
export const describeType = (key: string): string =>
  OWN_SUBTITLES[key] ?? findType(key)?.description ?? key;
