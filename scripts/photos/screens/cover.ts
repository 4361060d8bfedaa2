import { connectedAccount } from '../../../service/demo/connectedAccount';
import { down, fail, pause, row, type Screen, scrollTo, type } from '../Screen';

const cover = ['Le', row('Обложка'), pause];

export const coverScreens: Screen[] = [
  { name: 'cover-editor', steps: cover },
  { name: 'cover-position', steps: [...cover, scrollTo('Размер шрифта: 100')] },
  { name: 'cover-details', steps: [...cover, 'Настройки', scrollTo('Цвет текста')] },
  { name: 'cover-stickers', steps: [...cover, scrollTo('Масштаб')] },
  { name: 'cover-end', steps: [...cover, down] },
  { name: 'cover-restore', steps: [...cover, down, row('Восстановить')] },
  { name: 'cover-new', data: connectedAccount(), steps: cover },
  {
    name: 'cover-leave',
    steps: [...cover, type('Область 1: текст', 'Добро пожаловать'), 'Назад'],
  },
  {
    name: 'cover-failed',
    steps: [
      ...cover,
      fail('POST', '/vk/cover/preview'),
      type('Область 1: текст', 'Добро пожаловать'),
      pause,
    ],
  },
  { name: 'cover-sideways', landscape: true, steps: cover },
];
