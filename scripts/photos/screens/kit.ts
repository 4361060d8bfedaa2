/*
 * Photographs a stage of interface parts, scrolled to one text after another. Names count from the
 * position, "Сменить" giving `kit-1`, so a text put in the middle renames those after it.
 */
import { type Screen, scrollTo } from '../Screen';

const kit = ['Сменить', 'Подпись автора', 'Отложить', 'Запись с меню', 'Вишня', 'Повторить'].map(
  (text, index) => ({
    name: `kit-${index + 1}`,
    stage: 'src/ui/Kit.stage.tsx',
    steps: [scrollTo(text)],
  }),
);

export const kitScreens: Screen[] = [
  ...kit,
  {
    name: 'kit-midnight',
    stage: 'src/ui/Kit.stage.tsx',
    steps: ['Полночь', scrollTo('Без уведомлений')],
  },
];
