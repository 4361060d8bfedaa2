/*
 * Describes the VK communities of the demo: three that the demo account connects and three that
 * others run. The ids are exported because the other demo data refer to communities by them, as
 * the cover and the bot's journal do with TOWN. Both lists are functions, so each call builds new
 * records, and changing one result leaves the next untouched.
 */
import { picture, type Scene } from '../pictures/pictures';
import { avatar, type KeptCommunity } from '../vk/vkRecords';

/**
 * These ids are numbers, while settings keep them as strings: compare with `String(KITCHEN)`
 * there.
 */
export const KITCHEN = 201450761;
export const TOWN = 187320455;
export const SHELTER = 215600318;
/** Communities run by others, for search results and VK pages. */
export const COAST = 198340127;
export const RECIPES = 176220945;
export const BARGAINS = 160114207;

/**
 * The same picture in two sizes, the second exactly twice the first in width and height.
 */
const cover = (scene: Scene, number: number): KeptCommunity['cover'] => ({
  enabled: 1,
  images: [
    { url: picture(scene, number, 795, 200), width: 795, height: 200 },
    { url: picture(scene, number, 1590, 400), width: 1590, height: 400 },
  ],
});

/**
 * Spread into every record of both lists, so a change here reaches all six communities.
 */
const open = { type: 'group', is_closed: 0 } as const;

export const demoCommunities = (): KeptCommunity[] => [
  {
    id: KITCHEN,
    name: 'Тёплая кухня',
    screen_name: 'teplaya_kuhnya',
    ...open,
    ...avatar('pie', 3),
    status: 'Каждый вечер — ужин за полчаса',
    description: 'Простые рецепты из того, что есть дома. Делитесь своими: лучшие публикуем.',
    members_count: 48213,
    cover: cover('soup', 2),
  },
  {
    id: TOWN,
    name: 'Город у моря',
    screen_name: 'gorod_u_morya',
    ...open,
    ...avatar('sea', 5),
    status: 'Новости, афиша и закаты',
    description: 'Всё о жизни города: что открылось, что перекрыли и куда сходить в выходные.',
    members_count: 12784,
    cover: cover('town', 5),
  },
  {
    id: SHELTER,
    name: 'Приют «Добрая лапа»',
    screen_name: 'dobraya_lapa',
    ...open,
    ...avatar('dog', 2),
    status: 'Сейчас в приюте 64 хвоста',
    description: 'Ищем дом кошкам и собакам. Приезжайте знакомиться в субботу с 11 до 16.',
    members_count: 3406,
    cover: cover('hills', 4),
  },
];

/**
 * Unlike the connected ones, these records say `is_admin: 0` and have no cover. connectedGroups
 * reads only the other list, so they get no community key there.
 */
export const otherCommunities = (): KeptCommunity[] => [
  {
    id: COAST,
    name: 'Побережье сегодня',
    screen_name: 'poberezhie',
    ...open,
    is_admin: 0,
    ...avatar('hills', 3),
    status: 'Тропы, пляжи и погода',
    description: 'Куда поехать на выходных и что взять с собой.',
    members_count: 96340,
  },
  {
    id: RECIPES,
    name: 'Рецепты без спешки',
    screen_name: 'recepty_bez_speshki',
    ...open,
    is_admin: 0,
    ...avatar('soup', 6),
    status: 'Готовим не торопясь',
    description: '',
    members_count: 210877,
  },
  {
    id: BARGAINS,
    name: 'Скидки каждый день',
    screen_name: 'skidki_den',
    ...open,
    is_admin: 0,
    ...avatar('town', 4),
    status: 'Успейте до полуночи!',
    description: '',
    members_count: 1204,
  },
];
