/** VK's own topics; 0 leaves a post's topic as it is. */
export const WALL_POST_TOPICS = [
  { value: 0, label: 'Без тематики' },
  { value: 1, label: 'Искусство' },
  { value: 7, label: 'IT' },
  { value: 12, label: 'Игры' },
  { value: 16, label: 'Музыка' },
  { value: 19, label: 'Фото' },
  { value: 21, label: 'Наука и техника' },
  { value: 23, label: 'Спорт' },
  { value: 25, label: 'Путешествия' },
  { value: 26, label: 'Кино и ТВ' },
  { value: 32, label: 'Юмор' },
  { value: 43, label: 'Мода' },
];
