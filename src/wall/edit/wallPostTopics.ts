/** VK's own topics; 0 leaves a post's topic as it is. */
export const WALL_POST_TOPICS = [
  { id: 0, label: 'Без тематики' },
  { id: 1, label: 'Искусство' },
  { id: 7, label: 'IT' },
  { id: 12, label: 'Игры' },
  { id: 16, label: 'Музыка' },
  { id: 19, label: 'Фото' },
  { id: 21, label: 'Наука и техника' },
  { id: 23, label: 'Спорт' },
  { id: 25, label: 'Путешествия' },
  { id: 26, label: 'Кино и ТВ' },
  { id: 32, label: 'Юмор' },
  { id: 43, label: 'Мода' },
];
