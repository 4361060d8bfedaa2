/*
 * Defines the form of a wall entry and makes filler posts for the communities in SUBJECTS.
 * `archive` goes through the texts in turn and draws photos, views and comments from a random
 * source keyed by community and index. The entries carry ages and not dates, so whoever turns them
 * into posts decides what they are counted from.
 */
import type { VkAttachment } from '@/records/vk/vk';
import { seededRandom } from '../../pictures/random';
import { type KeptPost, vkPhoto } from '../../vk/vkRecords';

/** What a comment says, with what it shows. */
type Said = string | { text: string; attachments: VkAttachment[] };

/** `ago` is in minutes; person 0 is the community itself. */
export type WallEntry = {
  ago: number;
  /**
   * May be empty when the attachments are the whole post.
   */
  text: string;
  /**
   * Called with the wall's owner when the post is built; an entry without it has no attachments.
   */
  attach?: (owner: number) => VkAttachment[];
  /**
   * Fields that replace the computed ones. Views given here also set the likes and reposts derived
   * from them.
   */
  more?: Partial<KeptPost>;
  /**
   * Each item is the author, what they say, and then any number of replies. Replies hold plain
   * text only and can't have replies of their own.
   */
  comments?: [person: number, said: Said, ...replies: [person: number, text: string][]][];
};

const DAY = 24 * 60;

/**
 * The keys are the communities that `archive` accepts. `as const` keeps the scene names as
 * literals, so they aren't widened to plain strings on the way to vkPhoto.
 */
const SUBJECTS = {
  town: {
    scenes: ['sea', 'town', 'hills'],
    texts: [
      'Туман над бухтой разошёлся к девяти. Паромы снова ходят по расписанию.',
      'Библиотека на Садовой продлила работу до 21:00. Чай по-прежнему бесплатный.',
      'На рынке снова домашний сыр: у третьего ряда дешевле.',
      'Лучшее место для заката на этой неделе — южный мол. Проверено три раза.',
      'Автобус № 7 до конца месяца едет в объезд, через Лесной переулок.',
      'Нашли ключи с брелоком-рыбой у кофейни на площади. Хозяин, они у бариста.',
      'Школьный оркестр играет в парке каждую субботу в полдень.',
      'Катер к островам отходит в 10:00 и 14:00. Билеты на пирсе, только карта.',
      'Старые открытки с видами города: сравните с тем, что за окном.',
      'Волонтёры собрали на пляже двадцать мешков мусора. Спасибо каждому!',
      'Скалодром у набережной открыт. Прокат обуви — с собственными носками.',
      'Ночью обещают звездопад. Фонари на смотровой площадке погасят в 23:00.',
    ],
  },
  kitchen: {
    scenes: ['soup', 'pie'],
    texts: [
      'Сырники, которые не разваливаются: творог отжать, муки две ложки, не больше.',
      'Куриный суп за полчаса. Лапшу кладём за три минуты до конца.',
      'Яблочный пирог на кефире. Корица по желанию, терпение обязательно.',
      'Что делать с остатками риса: шарики с сыром и зеленью.',
      'Тыквенный суп: сливки в конце, семечки сверху.',
      'Хлеб без замеса: вечером смешали, утром испекли.',
      'Компот из сухофруктов, как в столовой, но вкусный.',
      'Пять заправок для салата, для которых нужна одна банка с крышкой.',
    ],
  },
  coast: {
    scenes: ['sea', 'hills'],
    texts: [
      'Закат над дальним мысом: штатив, терпение и термос с чаем.',
      'Маршрут на выходные: от маяка к старой крепости, девять километров по тропе.',
      'Где сейчас самая тёплая вода на побережье: замеры за неделю.',
      'Рыбацкий рынок в посёлке открывается в пять утра. К семи уже ничего нет.',
      'Десять мест, где закат виден целиком, без крыш и проводов.',
      'Канатная дорога заработает через месяц. Показываем вид с верхней станции.',
      'Как собрать рюкзак для похода по берегу и не пожалеть на третьем километре.',
    ],
  },
  recipes: {
    scenes: ['soup', 'pie'],
    texts: [
      'Рецепт пирога, который печёт вся наша редакция: яблоки, корица, сорок минут.',
      'Суп-пюре из тыквы. Рецепт для тех, кто не любит тыкву.',
      'Три рецепта завтраков, которые готовятся вечером.',
      'Рецепт хлеба на закваске: день первый, кормим закваску.',
      'Борщ в духовке? Проверили рецепт из старой книги.',
    ],
  },
} as const;

const REPLIES = [
  'Спасибо!',
  'Сохранила себе.',
  'А в воскресенье?',
  'Подтверждаю 👍',
  'Как красиво!',
];

/** Older posts of a community: two a day within the last month, then ever fewer, back over three years. */
export function archive(community: keyof typeof SUBJECTS, count: number): WallEntry[] {
  const { scenes, texts } = SUBJECTS[community];
  // Index 0 is the newest entry. When the texts run out they start again: the town has twelve, so
  // entry 12 repeats the first.
  return Array.from({ length: count }, (_, index) => {
    // A key for each entry keeps its draws apart from its neighbours', so a larger `count` adds
    // older posts and doesn't reshuffle the others.
    const { between, pick } = seededRandom(`${community}${index}`);
    // Entry 0 is 4.5 days old and entry 49 is 29. From there the gaps grow with the square: entry
    // 50 is at 30.125 days and entry 139 at 1042.5.
    const days = index < 50 ? 4.5 + index / 2 : 30 + (index - 49) ** 2 / 8;
    // Rounding down gives 0 to 3 photos; 3 covers half as wide a range as the other counts, so it
    // comes up less often.
    const photos = Math.floor(between(0, 3.5));
    // The shift of up to 0.3 days varies the hour but not the order, as the smallest gap between
    // entries is 0.375. Comments number 0 to 3, from persons 1 to 9, so the community, person 0,
    // doesn't write any here.
    return {
      ago: Math.round((days + between(0, 0.3)) * DAY),
      text: texts[index % texts.length] ?? '',
      // Runs only when the post is built, after the other draws. Picture numbers go from 1 to 9
      // and wrap round: entry 7 with three photos shows 8, 9 and 1.
      attach: (owner) =>
        Array.from({ length: photos }, (_, photo) =>
          vkPhoto(owner, pick(scenes), 1 + ((index + photo) % 9)),
        ),
      more: { views: { count: Math.round(between(200, 4000)) } },
      comments: Array.from({ length: Math.floor(between(0, 4)) }, () => [
        Math.floor(between(1, 10)),
        pick(REPLIES),
      ]),
    };
  });
}
