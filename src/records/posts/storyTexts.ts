// Kept apart from the schemas, so that the app's start doesn't load zod, which takes a tenth of it.

/** The texts of a story's link button, in the order the editor offers them. */
export const STORY_LINK_TEXTS = [
  { key: 'read', label: 'Читать' },
  { key: 'learn_more', label: 'Подробнее' },
  { key: 'go_to', label: 'Перейти' },
  { key: 'open', label: 'Открыть' },
  { key: 'view', label: 'Посмотреть' },
  { key: 'watch', label: 'Смотреть' },
  { key: 'buy', label: 'Купить' },
  { key: 'ticket', label: 'Купить билет' },
  { key: 'order', label: 'Заказать' },
  { key: 'book', label: 'Забронировать' },
  { key: 'enroll', label: 'Записаться' },
  { key: 'signup', label: 'Зарегистрироваться' },
  { key: 'fill', label: 'Заполнить' },
  { key: 'write', label: 'Написать' },
  { key: 'contact', label: 'Связаться' },
  { key: 'to_store', label: 'В магазин' },
  { key: 'vote', label: 'Голосовать' },
  { key: 'play', label: 'Слушать' },
  { key: 'install', label: 'Установить' },
  { key: 'more', label: 'Ещё' },
] as const;

export const STORY_TITLE_MAX = 120;
