/*
 * Fills the demo account's garage with posts in various states, and the VK queue with suggested
 * and postponed ones. Dates are relative to now, so scheduled items lie ahead and sent ones match
 * the posts on the demo walls, which are looked up by how their text begins. demoGarage rebuilds
 * its items on each call and gives each a fresh post_id, so two calls never share ids. The queue
 * differs: its source table is evaluated once on loading, and demoQueue only adds the owner,
 * author and attachment fields.
 */
import type { z } from 'zod';
import { generateUuidv7 } from '@/records/idsAndTimes';
import type { GarageItemSchema } from '@/records/posts/garage';
import type { PostAttachment } from '@/records/posts/postFields';
import { picture, type Scene } from '../pictures/pictures';
import type { QueuedPost } from '../vk/vkQueue';
import { demoCommunities, KITCHEN, SHELTER, TOWN } from './communities';
import { hoursBefore } from './daytime';
import { demoPeople } from './people';
import { demoWalls } from './walls/demoWalls';

/** So many days from today at a full hour, as people plan. */
export const onDay = (days: number, hour: number) => {
  // Day and hour are set in local time, and the result is written in UTC. setDate carries over
  // month ends, and a negative number of days goes back. Callers that cut the result to its first
  // ten characters pass hour 12, because noon keeps the same date in UTC for zones less than
  // twelve hours away.
  const date = new Date();
  date.setDate(date.getDate() + days);
  date.setHours(hour, 0, 0, 0);
  return date.toISOString();
};

/**
 * Both addresses come from the same scene and number, so the preview shows the same picture, at
 * 600 by 400.
 */
export const photo = (scene: Scene, number: number): PostAttachment => ({
  type: 'photo',
  url: picture(scene, number),
  preview_url: picture(scene, number, 600, 400),
});

/**
 * Wall posts of a community carry its number negated as owner_id, hence the minus. The first post
 * whose text starts with the given words wins, so the words must be distinctive and follow the
 * wall's text exactly, letter case included. Without a match the result is undefined: onWall then
 * ends in "_undefined" and sentAs falls back to a date in 1970. Change a wall text and its
 * beginning here together.
 */
const findPost = (group: number, beginning: string) =>
  demoWalls().posts.find((each) => each.owner_id === -group && each.text.startsWith(beginning));

/** The post that an item has become. */
export const onWall = (group: number, beginning: string) =>
  `-${group}_${findPost(group, beginning)?.id}`;

/** An item whose post is on the wall. */
const sentAs = (group: number, beginning: string) => ({
  target_group: String(group),
  status: 'sent',
  scheduled_at: new Date((findPost(group, beginning)?.date ?? 0) * 1000).toISOString(),
  vk_post_id: onWall(group, beginning),
});

/** How many days from now the next one is; 0 is Sunday. */
const daysToNext = (weekday: number) => ((weekday - new Date().getDay() + 6) % 7) + 1;

/** One post on each of the next three Saturdays. */
function series() {
  // daysToNext gives 1 to 7 and never 0, so the first date is after today even on a Saturday: (6 -
  // 6 + 6) % 7 + 1 = 7. On a Friday it is (6 - 5 + 6) % 7 + 1 = 1, and the three posts fall 1, 8
  // and 15 days from now.
  const dates = [0, 7, 14].map((days) => onDay(daysToNext(6) + days, 10));
  // The default '' is there for the type, since dates has three entries. The hour 10 above, the
  // weekday and these two dates are repeated in schedule_text, so they have to change together.
  const [first, last] = [dates[0], dates[2]].map((date = '') =>
    new Date(date).toLocaleDateString('ru', { day: '2-digit', month: '2-digit', year: '2-digit' }),
  );
  // Made once before the map, because the three posts are tied by it: the first takes it as its
  // id, the other two name it as parent_id. The post_id that demoGarage adds later is a separate
  // value.
  const root = generateUuidv7();
  return dates.map((scheduled_at, index) => ({
    ...(index === 0 ? { id: root } : { parent_id: root }),
    post_text:
      'Приют открыт для гостей каждую субботу с 11:00 до 16:00. Приезжайте гулять с собаками!',
    post_attachments: [photo('dog', 6)],
    target_group: String(SHELTER),
    status: 'scheduled',
    scheduled_at,
    schedule_text: `от ${first} каждую сб в 10:00 до ${last}`,
    replace_previous: true,
  }));
}

/** Posts of every state that a garage knows. */
export const demoGarage = (): z.input<typeof GarageItemSchema>[] =>
  [
    {
      post_text:
        'Сырники, которые не разваливаются\n\nТворог берём сухой, муки — две ложки, не больше. Если липнет к рукам, уберите миску в холодильник на двадцать минут.\n\nЖарим на слабом огне под крышкой.',
      post_attachments: [photo('pie', 4), photo('pie', 7)],
      target_group: String(KITCHEN),
      created_at: hoursBefore(3),
    },
    {
      post_text: 'Кто знает, где в городе чинят зонты?',
      target_group: String(TOWN),
      created_at: hoursBefore(2),
    },
    {
      post_text: 'На косе снова видели орланов. Собрали лучшие места, откуда их видно.',
      post_attachments: [photo('sea', 1), photo('hills', 1), photo('hills', 4)],
      target_group: String(TOWN),
      created_at: hoursBefore(26),
      source_url: 'https://example.com/birds',
      source_group_name: 'Природа рядом',
      include_source: true,
      story_enabled: true,
      story_title: 'Орланы на косе',
    },
    {
      post_text: 'Доброе утро! Сегодня на завтрак — овсянка с грушей и корицей.',
      post_attachments: [photo('soup', 3)],
      target_group: String(KITCHEN),
      status: 'scheduled',
      scheduled_at: onDay(1, 8),
    },
    {
      post_text:
        'Набор чугунной посуды «Очаг» со скидкой 25\u00a0% — только до воскресенья. Доставка по городу бесплатно.',
      post_attachments: [photo('soup', 5)],
      target_group: String(KITCHEN),
      status: 'scheduled',
      scheduled_at: onDay(daysToNext(3), 12),
      is_ad: true,
      erid: '2VtzqwP8xYc',
      ord_kktu_code: '7.1.4',
      ord_advertiser_name: 'ИП Громов П. А.',
      ord_advertiser_inn: '390512345678',
      ord_advertiser_type: 'ip',
      ord_contract_date: onDay(-3, 12).slice(0, 10),
      ord_contract_amount: '1500',
      bot_answers: [
        { question: 'Что рекламируем?', answer: 'Чугунную посуду, магазин «Очаг»' },
        { question: 'Когда удобно?', answer: 'В среду днём' },
      ],
    },
    {
      post_text:
        'Доброе утро, город! Вода у пирса сейчас {температура_моря} °C, ветер {ветер} м/с. Моржи, ваш выход.',
      post_attachments: [photo('sea', 6)],
      target_group: String(TOWN),
      status: 'scheduled',
      scheduled_at: onDay(1, 9),
    },
    {
      post_text:
        'Мастер-класс по хлебу на закваске: своя буханка за три часа. Запись на kolos-school.ru',
      post_attachments: [photo('pie', 6)],
      target_group: String(KITCHEN),
      status: 'scheduled',
      scheduled_at: onDay(4, 15),
      is_ad: true,
      bot_answers: [
        { question: 'Что будем рекламировать?', answer: 'Мастер-класс пекарни «Колос»' },
        { question: 'Кто рекламодатель?', answer: 'ИП' },
        { question: 'Пришлите ИНН рекламодателя', answer: 'Скажу завтра' },
      ],
      bot_advertiser_incomplete: true,
    },
    {
      post_text:
        'Закат дня — в истории\n\nСнимал Артём Никитин: сорок минут ждал, пока уйдёт облако, и оно ушло.\n\nПрисылайте свои закаты в сообщения, лучший покажем завтра.',
      post_attachments: [photo('sea', 2)],
      target_group: String(TOWN),
      status: 'scheduled',
      scheduled_at: onDay(new Date().getHours() < 19 ? 0 : 1, 20),
      story_enabled: true,
      story_title: 'Закат дня',
    },
    {
      post_text:
        'Где завтракают в семь утра: пять кофеен, у одной вид на портовые краны. Какую забыли?',
      post_attachments: [photo('town', 2), photo('town', 6)],
      target_group: String(TOWN),
      status: 'scheduled',
      scheduled_at: onDay(2, 8),
    },
    {
      post_text:
        'Спрашиваем у капитана парома всё, что вы хотели знать о качке. Вопросы — в комментарии.',
      post_attachments: [photo('sea', 8)],
      target_group: String(TOWN),
      status: 'scheduled',
      scheduled_at: onDay(4, 18),
    },
    {
      post_text: 'Ужин из трёх продуктов: яйца, хлеб и всё, что зелёное.',
      post_attachments: [photo('soup', 6)],
      target_group: String(KITCHEN),
      status: 'scheduled',
      scheduled_at: onDay(3, 18),
    },
    ...series(),
    {
      post_text: 'Что подарить соседке на новоселье? Собрали десять идей до 500 рублей.',
      target_group: String(KITCHEN),
      status: 'failed',
      scheduled_at: hoursBefore(3),
      fail_reason: 'ВКонтакте попросил подождать: слишком много запросов подряд',
    },
    {
      post_text: 'Борщ, который получается с первого раза 🍲',
      post_attachments: [photo('soup', 1)],
      ...sentAs(KITCHEN, 'Борщ, который'),
      sent_to: ['Тёплая кухня'],
    },
    {
      post_text: 'Муся уехала домой!',
      post_attachments: [photo('cat', 5)],
      ...sentAs(SHELTER, 'Муся уехала'),
      sent_to: ['Приют «Добрая лапа»'],
      publish_warning: 'Пост вышел без водяного знака: картинка слишком маленькая',
      story_enabled: true,
      story_error: 'ВКонтакте не ответил вовремя',
    },
    {
      post_text: 'Субботник переносится на следующую неделю из-за дождя.',
      target_group: String(TOWN),
      status: 'deleted_from_vk',
      scheduled_at: hoursBefore(70),
      sent_to: ['Город у моря'],
      vk_post_id: `-${TOWN}_900`,
    },
  ].map((item) => ({ post_id: generateUuidv7(), ...item })) as z.input<typeof GarageItemSchema>[];

/**
 * The part of a queued post that is written by hand; demoQueue derives the rest from it and from
 * its position in the list.
 */
type Waiting = Pick<QueuedPost, 'text' | 'source' | 'date'> & {
  /**
   * Positive number of the community; demoQueue negates it for owner_id.
   */
  group: number;
  /**
   * Index into demoPeople(), not an id. Left out for the postponed post, which then gets from_id 0
   * and an empty name and photo.
   */
  from?: number;
  /**
   * Scene of the single picture; without it the post has an empty list of attachments.
   */
  media?: Scene;
};

/**
 * Position matters: the entries get vk_id 9001, 9002 and 9003 in this order, and the picture
 * number also follows from the index. New entries go at the end if the existing ones are to keep
 * theirs.
 */
const waiting: Waiting[] = [
  {
    group: KITCHEN,
    source: 'suggested',
    date: hoursBefore(1),
    from: 2,
    text: 'Мой яблочный пирог по рецепту из группы. Добавила кардамон — вся семья в восторге!',
    media: 'pie',
  },
  {
    group: TOWN,
    source: 'suggested',
    date: hoursBefore(9),
    from: 10,
    text: 'Отдам в добрые руки коляску, состояние отличное. Самовывоз с Лесного переулка, писать в личные сообщения. Торг не нужен, просто заберите, пожалуйста, до конца недели: она занимает весь коридор.',
  },
  {
    group: TOWN,
    source: 'postponed',
    date: onDay(1, 19),
    text: 'Прогноз на выходные: солнечно и тихо. Берите пледы.',
    media: 'sea',
  },
];

/**
 * The fields group, from and media are taken out first, so that the spread of post passes on just
 * text, source and date.
 */
export const demoQueue = (): QueuedPost[] =>
  waiting.map(({ group, from, media, ...post }, index) => {
    // Compared with undefined and not tested for truth, because 0 is a valid index: the first
    // person in the list.
    const author = from === undefined ? undefined : demoPeople()[from];
    // Follows the form photo, owner, underscore, number, with the community's minus sign as part
    // of the owner. Adding the index keeps the references of different posts apart.
    const vk_ref = `photo-${group}_${457100000 + index}`;
    return {
      vk_id: 9001 + index,
      owner_id: -group,
      ...post,
      attachments: media ? [{ ...photo(media, index + 2), vk_ref }] : [],
      group_id: String(group),
      group_name: demoCommunities().find(({ id }) => id === group)?.name ?? '',
      from_id: author?.id ?? 0,
      from_name: author ? `${author.first_name} ${author.last_name}` : '',
      from_photo: author?.photo_100 ?? '',
    };
  });
