/*
 * Holds three wall entries of an animal shelter as plain data, newest first. Attachments are
 * functions of the owner, so the records are built only once an owner is passed in.
 */
import { vkDoc, vkPhoto } from '../../vk/vkRecords';
import type { WallEntry } from './archive';

/**
 * Ages are counted in minutes, so `6 * HOUR` is 360 and `2 * DAY` is 2880.
 */
const HOUR = 60;
const DAY = 24 * HOUR;

export const shelter: WallEntry[] = [
  {
    ago: 6 * HOUR,
    text: 'Знакомьтесь, это Бруно 🐾\n\nЕму два года, привит и стерилизован. Любит долгие прогулки, мячик и детей. Не любит салюты.\n\nЕсли хотите познакомиться, напишите нам в сообщения.',
    // Nothing here names a community; the same entry fits whichever owner it is called with.
    attach: (owner) => [
      vkPhoto(owner, 'dog', 2),
      vkPhoto(owner, 'dog', 4),
      vkPhoto(owner, 'hills', 5),
    ],
    comments: [
      [
        10,
        'Какой хороший! А с кошкой уживётся?',
        [0, 'С нашими дружит, но знакомить лучше постепенно.'],
      ],
    ],
  },
  {
    ago: 2 * DAY,
    text: 'Муся уехала домой! Полтора года ждала, и вот теперь у неё свой подоконник и два человека в подчинении. Спасибо всем, кто делился её историей ❤️',
    attach: (owner) => [vkPhoto(owner, 'cat', 5)],
  },
  {
    ago: 5 * DAY,
    text: 'Нужны корм для щенков, пелёнки и старые пледы. Привезти можно каждый день до 19:00.',
    attach: (owner) => [vkDoc(owner, 6101, 'Что нужно приюту.pdf')],
  },
];
