/*
 * Photographs the feed and the parsers: the search, a feed for an account with no more than a
 * connection, and a parser's form and settings. Each screen spells out its whole path from the
 * tab, so none depends on another.
 */
import { connectedAccount } from '../../../service/demo/connectedAccount';
import { down, type Screen, type } from '../Screen';

export const parsersScreens: Screen[] = [
  { name: 'feed', steps: ['Лента'] },
  {
    name: 'feed-search',
    steps: ['Лента', type('Поиск по VK', 'борщ'), 'Найти'],
  },
  { name: 'feed-none', data: connectedAccount(), steps: ['Лента'] },
  { name: 'parsers', steps: ['Ещё', 'Парсеры'] },
  { name: 'parsers-feed', steps: ['Ещё', 'Парсеры', 'Открыть ленту'] },
  { name: 'parsers-new', steps: ['Ещё', 'Парсеры', 'Добавить парсер', 'Своё'] },
  { name: 'parsers-detail', steps: ['Ещё', 'Парсеры', 'Новости города: настройки'] },
  { name: 'parsers-listing', steps: ['Ещё', 'Парсеры', 'Афиша театра: настройки', down] },
];
