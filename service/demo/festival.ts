/*
 * Holds one long talk between a festival organiser and a community, with a different kind of
 * attachment in nearly every message. dialogs.ts places it in TOWN under person 1 and turns each
 * entry into a message, adding ids, dates and direction. The array is built once, when the module
 * loads, so dates inside it stay fixed while those of the surrounding messages are computed anew
 * on each demoDialogs call. The attachment ids written by hand run from 6301 to 6308, one for each
 * object; a new one should take the next number.
 */
import { picture } from '../pictures/pictures';
import {
  type VkMessage,
  vkDoc,
  vkLink,
  vkPhoto,
  vkPoll,
  vkSticker,
  vkVideo,
} from '../vk/vkRecords';
import { wallPost } from '../vk/wallRecords';
import { COAST, TOWN } from './communities';
import { daytime } from './daytime';
import { FIRST_PERSON } from './people';

/**
 * A bare string stands for a message with text alone. The object form must carry text, even an
 * empty one, because demoDialogs calls startsWith on it to tell the direction; an empty text lacks
 * the "> " marker and so counts as incoming. Any other field given here wins over the value that
 * demoDialogs would set.
 */
export type Line = string | ({ text: string } & Partial<VkMessage>);

/**
 * Has to be the same person as the talk's entry in dialogs.ts, which says person 1; otherwise the
 * attachments would belong to someone other than the sender of the messages.
 */
const ORGANISER = FIRST_PERSON + 1;

/**
 * Text of the wall post that the organiser shares. The post is owned by -COAST, a community, so
 * its owner differs from the sender of the message around it.
 */
const PROGRAMME =
  'Фестиваль еды на набережной: два дня, сорок поваров и один большой казан. В субботу начинаем в полдень с ухи, вечером играет духовой оркестр. В воскресенье — мастер-классы для детей, ярмарка варенья и концерт до самого заката. Вход свободный, приходите с друзьями!';

/**
 * Builds a message quoted inside another one, written by a third person (index 5) and not by the
 * organiser. It is dated 1800 minutes back, which puts it before the whole talk: 17 lines ending
 * 1620 minutes back begin at 1620 + 16 * 3 = 1668. Fields in more are spread last and replace the
 * defaults.
 */
const forwarded = (text: string, more: Partial<VkMessage> = {}): VkMessage => ({
  id: 0,
  conversation_message_id: 1,
  version: 1,
  peer_id: ORGANISER,
  from_id: FIRST_PERSON + 5,
  date: daytime(60 * 30),
  out: 0,
  text,
  attachments: [],
  fwd_messages: [],
  random_id: 0,
  ...more,
});

/** A talk in which everything is sent that VK lets people send. */
export const festival: Line[] = [
  'Здравствуйте! Мы проводим фестиваль еды, расскажете о нас?',
  '> Добрый день! Конечно. Пришлите программу и фото',
  {
    text: 'Вот прошлогодние',
    attachments: [vkPhoto(ORGANISER, 'town', 7), vkPhoto(ORGANISER, 'soup', 4, [800, 1200])],
  },
  {
    text: '',
    attachments: [
      vkDoc(ORGANISER, 6301, 'Программа фестиваля.pdf', `https://vk.com/doc${ORGANISER}_6301`),
    ],
  },
  { text: '', attachments: [vkVideo(ORGANISER, 'sea', 6, 'Набережная готовится к фестивалю')] },
  {
    text: '',
    attachments: [
      {
        type: 'audio_message',
        audio_message: {
          id: 6302,
          owner_id: ORGANISER,
          duration: 65,
          link_mp3: 'https://example.com/voice.mp3',
          link_ogg: 'https://example.com/voice.ogg',
          waveform: [],
        },
      },
    ],
  },
  {
    text: 'Мы уже писали у себя',
    attachments: [
      {
        type: 'wall',
        wall: wallPost({
          id: 412,
          owner_id: -COAST,
          text: PROGRAMME,
          attachments: [vkPhoto(-COAST, 'sea', 9)],
        }),
      },
    ],
  },
  {
    text: 'И на сайте: https://example.com/festival',
    attachments: [
      {
        type: 'link',
        link: {
          ...vkLink('https://example.com/festival', 'Фестиваль еды «Казан»', 'example.com').link,
          photo: vkPhoto(ORGANISER, 'soup', 5).photo,
        },
      },
    ],
  },
  {
    text: '',
    attachments: [
      {
        type: 'story',
        story: { id: 6303, owner_id: ORGANISER, photo: vkPhoto(ORGANISER, 'sea', 2).photo },
      },
    ],
  },
  {
    text: '',
    attachments: [
      {
        type: 'market',
        market: {
          id: 6304,
          owner_id: -COAST,
          title: 'Билет на мастер-класс «Варенье за час»',
          description: '',
          availability: 0,
          category: { inner_type: 'market_market_category_nested', id: 1, name: 'Билеты' },
          price: {
            amount: '45000',
            currency: { id: 643, name: 'RUB', title: '₽' },
            text: '450 ₽',
          },
          thumb_photo: picture('pie', 6, 400, 400),
        },
      },
    ],
  },
  {
    text: '',
    attachments: [vkPoll(ORGANISER, 6305, 'Что варим в большом казане?', ['Уху', 'Плов'])],
  },
  {
    text: 'Отзыв с прошлого года',
    fwd_messages: [
      forwarded('Было очень вкусно, приедем ещё!', {
        attachments: [vkPhoto(FIRST_PERSON + 5, 'pie', 2)],
      }),
      forwarded('И оркестр отличный'),
    ],
  },
  {
    text: '',
    attachments: [
      {
        type: 'graffiti',
        graffiti: {
          id: 6306,
          owner_id: ORGANISER,
          url: picture('cat', 3, 300, 300),
          width: 300,
          height: 300,
        },
      },
    ],
  },
  {
    text: '',
    attachments: [{ type: 'gift', gift: { id: 6307, thumb_256: picture('pie', 9, 256, 256) } }],
  },
  {
    text: '',
    attachments: [
      {
        type: 'audio',
        audio: { id: 6308, owner_id: ORGANISER, artist: 'Оркестр', title: 'Марш', duration: 184 },
      },
    ],
  },
  { text: '', attachments: [vkSticker('dog', 3)] },
  `> Спасибо, этого хватит на целую неделю 😄 Пост выйдет в пятницу: [club${TOWN}|Город у моря]`,
];
