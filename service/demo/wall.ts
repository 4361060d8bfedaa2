/*
 * Holds the posts of the demo communities and of one person, and turns them into flat lists of
 * posts and comments. An entry gives only its age, text and extras; demoWalls works out ids,
 * dates, views, likes and authors from the entry's place on its wall. Attachments are functions of
 * the wall's owner, called when the post is made. Posts and comments are returned apart and are
 * linked by `owner_id` and `post_id`.
 */
import {
  type KeptComment,
  type KeptPost,
  unixTime,
  vkLink,
  vkPhoto,
  vkPoll,
  vkSticker,
  vkVideo,
} from '../vk/vkRecords';
import { archive, type WallEntry } from './archive';
import { COAST, KITCHEN, RECIPES, SHELTER, TOWN } from './communities';
import { FIRST_PERSON } from './people';

/**
 * In minutes, the unit of `ago` and of the argument of unixTime, so 3 * DAY is 4320.
 */
const HOUR = 60;
const DAY = 24 * HOUR;

/**
 * The blank lines between the paragraphs come from the join. The text is longer than 400
 * characters, so it counts as 400 in the view formula of demoWalls.
 */
const LIGHTHOUSE = [
  'Маяку сто двадцать лет. Рассказываем, как он уцелел.',
  'Его построили в 1906 году рыбаки, которым надоело искать вход в бухту на ощупь. Камень возили баржами с северного берега, а линзу — поездом, в ящике с опилками. Первый смотритель, Егор Лукич, жил наверху с женой, тремя детьми и козой: коза не боялась высоты.',
  'В 1944 году свет погас на восемь месяцев. Линзу разобрали и закопали в саду у почты, а карту, где именно, знали двое. Оба вернулись.',
  'С 1987 года маяк работает сам. Но раз в неделю сюда поднимается [id101200304|Сергей Лебедев]: протирает стекло и слушает, как внизу шумит вода. Ступеней — сто сорок четыре, скамейка на семьдесят второй.',
  'Экскурсии по субботам в 12:00 и 15:00, вход со двора. Возьмите куртку: наверху всегда ветер.',
].join('\n\n');

/**
 * Entries may stand in any order, because demoWalls sorts them by age. The pinned one comes first
 * here though it is older than most of the others.
 */
const kitchen: WallEntry[] = [
  {
    ago: 3 * DAY,
    text: '📌 Как предложить свой рецепт\n\n1. Нажмите «Предложить запись».\n2. Напишите состав и шаги.\n3. Приложите своё фото, даже если блюдо получилось кривоватым. Живое вкуснее.\n\nЛучшие рецепты недели публикуем по воскресеньям.',
    // The owner comes in as an argument, so the picture belongs to whichever wall in WALLS holds
    // this entry.
    attach: (owner) => [vkPhoto(owner, 'pie', 2)],
    more: { is_pinned: 1 },
  },
  {
    ago: 2 * HOUR,
    text: 'Борщ, который получается с первого раза 🍲\n\nСекрет один: свёклу тушим отдельно, с ложкой уксуса. Тогда цвет не уйдёт, даже если разогревать три дня подряд.\n\nНа кастрюлю 4 литра:\n— говядина на кости, 700 г\n— свёкла, 2 средние\n— капуста, четверть кочана\n— картофель, 4 штуки\n— морковь, лук, томатная паста\n— чеснок и укроп в самом конце\n\nМясо варим полтора часа, потом картофель и капуста, через десять минут — зажарка и свёкла. Выключаем и даём постоять хотя бы час.\n\nА вы кладёте в борщ фасоль?\n\n#рецепты #супы',
    // The comment by person 4 below brings five pictures of its own. Their owner is written out as
    // FIRST_PERSON + 4, since only the post's attachments receive an owner, and it must match the
    // comment's person.
    attach: (owner) => [vkPhoto(owner, 'soup', 1), vkPhoto(owner, 'soup', 7, [800, 800])],
    comments: [
      [
        2,
        'Фасоль обязательно! Бабушка только так и готовила.',
        [8, 'И чернослив, одну штучку. Попробуйте.'],
      ],
      [
        4,
        {
          text: 'Сделала сегодня. Муж попросил добавку 😄',
          attachments: [2, 3, 4, 5, 6].map((number) => vkPhoto(FIRST_PERSON + 4, 'soup', number)),
        },
      ],
      [9, 'А если без мяса?', [0, 'Тогда возьмите грибной бульон, тоже очень вкусно.']],
    ],
  },
  {
    ago: 9 * HOUR,
    text: 'Что готовим на выходных?',
    // The poll repeats the post's text as its question. The number after the owner is written by
    // hand and differs from that of the town's poll.
    attach: (owner) => [
      vkPoll(owner, 8101, 'Что готовим на выходных?', ['Пирог с ягодами', 'Плов', 'Закажем пиццу']),
    ],
    comments: [[7, 'Пицца, потому что суббота и лень.']],
  },
  {
    ago: DAY + 4 * HOUR,
    text: 'Пирог с черникой за 40 минут. Тесто без дрожжей, ягоды можно из морозилки.',
    attach: (owner) => [1, 3, 4, 5].map((number) => vkPhoto(owner, 'pie', number)),
    comments: [[2, 'А сколько сахара?', [0, 'Полстакана в тесто и две ложки в ягоды.']]],
  },
  {
    ago: 2 * DAY,
    text: 'Показываем, как ровно раскатать тесто, если нет скалки.',
    attach: (owner) => [vkVideo(owner, 'pie', 6, 'Тесто без скалки')],
  },
  {
    ago: 4 * DAY,
    text: 'Ножи «Северная сталь» со скидкой 20 % до конца недели. Промокод КУХНЯ.',
    attach: (owner) => [vkPhoto(owner, 'soup', 5)],
    more: { marked_as_ads: 1, comments_disabled: 1 },
  },
];

/**
 * The entry with `copy_history` is a repost: the inner post names the kitchen as owner and author,
 * while the outer one belongs to the town. Its inner date is 11 hours back against 9 for the
 * repost, so the source stays older than its copy.
 */
const town: WallEntry[] = [
  {
    ago: 40,
    text: 'Закат сегодня вот такой. Снято с променада десять минут назад.',
    attach: (owner) => [vkPhoto(owner, 'sea', 5)],
    comments: [
      [3, { text: 'Красота!', attachments: [vkSticker('sea', 4)] }],
      [
        7,
        {
          text: 'А вот он же с маяка, [id101200304|Сергей] подтвердит.',
          attachments: [vkVideo(FIRST_PERSON + 7, 'sea', 7, 'Закат с маяка')],
        },
      ],
      [5, 'Стояли рядом, видели вас с камерой 👋'],
    ],
  },
  {
    ago: 5 * HOUR,
    text: 'Завтра с 9:00 до 17:00 отключат воду на улицах Ленина, Садовой и в Лесном переулке. Подвоз будет у дома 14 на Садовой.',
    comments: [
      [8, 'Опять? Третий раз за месяц.', [1, 'Меняют трубу, обещают закончить до пятницы.']],
      [6, 'Спасибо, что предупредили.'],
    ],
  },
  {
    ago: DAY,
    text: 'Куда сходить в выходные:\n\n🎭 «Вишнёвый сад» — театр эстрады, суббота, 18:00\n🎷 Джаз у воды — пирс, воскресенье, 19:00, вход свободный\n🧺 Ярмарка фермеров — площадь, оба дня с 10:00\n\nЧто добавить?',
    attach: (owner) => [1, 3, 6].map((number) => vkPhoto(owner, 'town', number)),
  },
  {
    ago: 4 * DAY,
    text: LIGHTHOUSE,
    attach: (owner) => [vkPhoto(owner, 'sea', 2, [900, 1200])],
    more: { signer_id: FIRST_PERSON },
    comments: [[9, 'Мой дед был тем самым смотрителем. Спасибо.']],
  },
  {
    ago: 2 * DAY,
    text: 'Расписание электричек на лето уже на сайте.',
    // Takes no owner, because a link is described by its address and titles alone.
    attach: () => [vkLink('https://example.com/trains', 'Летнее расписание', 'example.com')],
    more: { copyright: { link: 'https://example.com/trains', name: 'example.com', type: 'link' } },
  },
  {
    ago: 9 * HOUR,
    text: 'Соседи по побережью показывают, как сварить борщ на даче у моря. Проверили: получается.',
    more: {
      copy_history: [
        {
          id: 901,
          owner_id: -KITCHEN,
          from_id: -KITCHEN,
          date: unixTime(11 * HOUR),
          text: 'Борщ на костре: котелок, дрова и полтора часа терпения. Свёклу запекаем в углях, тогда она сладкая.',
          attachments: [vkPhoto(-KITCHEN, 'soup', 4)],
          post_type: 'post',
        },
      ],
    },
  },
  {
    ago: DAY + 5 * HOUR,
    text: 'Шторм ночью и утро после него. Снято с крыши маяка.',
    attach: (owner) => [vkVideo(owner, 'sea', 3, 'Шторм у маяка, 12 секунд тишины в конце')],
  },
  {
    ago: DAY + 9 * HOUR,
    text: '',
    // Here the text is empty and the poll is the whole post. The view formula still starts from
    // 90, so such a post doesn't end up with zero views.
    attach: (owner) => [
      vkPoll(owner, 8201, 'Какой фонтан включить первым?', ['На площади', 'В парке', 'У вокзала']),
    ],
  },
  {
    ago: 2 * DAY + 3 * HOUR,
    text: 'Фестиваль воздушных змеев: одиннадцать кадров из двух тысяч.',
    // Six pictures of the sea and five of the hills make the eleven that the text promises. The
    // order matters as well: the comment speaks of the seventh, which is the first of the hills.
    attach: (owner) => [
      ...[1, 2, 3, 4, 6, 7].map((number) => vkPhoto(owner, 'sea', number)),
      ...[1, 2, 4, 5, 7].map((number) => vkPhoto(owner, 'hills', number, [900, 1200])),
    ],
    comments: [[6, 'На седьмом фото мой змей!']],
  },
  {
    ago: 2 * DAY + 7 * HOUR,
    text: 'Велопрокат «Поехали» у пирса: второй час бесплатно до конца месяца. Забронировать: https://example.com/bikes',
    attach: (owner) => [vkPhoto(owner, 'town', 4)],
    more: { marked_as_ads: 1, comments_disabled: 1 },
  },
  {
    ago: 3 * DAY,
    text: 'Ищем хозяина: рыжий кот, ошейник синий, бродит у почты второй день. Ласковый, даётся в руки.',
    attach: (owner) => [vkPhoto(owner, 'cat', 3, [900, 1200])],
    more: { signer_id: FIRST_PERSON + 2 },
    comments: [[4, 'Это Персик из пятого дома! Сейчас позвоню хозяйке.']],
  },
];

/**
 * This wall has nothing but these three entries, so their ids are easy to follow: 1200 for the one
 * five days old, 1217 for two days, 1234 for six hours.
 */
const shelter: WallEntry[] = [
  {
    ago: 6 * HOUR,
    text: 'Знакомьтесь, это Бруно 🐾\n\nЕму два года, привит и стерилизован. Любит долгие прогулки, мячик и детей. Не любит салюты.\n\nЕсли хотите познакомиться, напишите нам в сообщения.',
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
  },
];

/** Somebody who comments has a wall too. */
const photographer: WallEntry[] = [
  {
    ago: 7 * HOUR,
    text: 'Снял сегодня закат с променада. Полная серия будет в сообществе [club187320455|Город у моря].',
    // On this wall person 0 is the photographer, not a community, so the thanks below come from
    // FIRST_PERSON + 5.
    attach: (owner) => [vkPhoto(owner, 'sea', 6), vkPhoto(owner, 'sea', 3)],
    comments: [[3, 'Второй кадр — на обложку!', [0, 'Спасибо! Отправил им.']]],
  },
  {
    ago: 3 * DAY,
    text: 'Свободные даты на съёмки в октябре: 12, 13 и 27. Пишите в сообщения.',
  },
];

/**
 * Communities have negative owner ids and people positive ones. Each owner should stand here once:
 * ids start at 1200 on every wall, so a second row for the same owner would repeat them.
 */
const WALLS: [owner: number, entries: WallEntry[]][] = [
  [-KITCHEN, [...kitchen, ...archive('kitchen', 40)]],
  [-TOWN, [...town, ...archive('town', 140)]],
  [-SHELTER, shelter],
  [FIRST_PERSON + 5, photographer],
  [-COAST, archive('coast', 60)],
  [-RECIPES, archive('recipes', 60)],
];

export function demoWalls() {
  const posts: KeptPost[] = [];
  const comments: KeptComment[] = [];
  // The sort works on a copy, oldest first, and leaves the shared lists above as they are for the
  // next call.
  for (const [owner_id, entries] of WALLS) {
    // Newer posts have greater ids.
    const ordered = entries.toSorted((a, b) => b.ago - a.ago);
    for (const [index, entry] of ordered.entries()) {
      // Unique within a wall only; to name a post, its owner is needed too. An entry added or
      // removed moves the ids of all newer posts on that wall.
      const id = 1200 + index * 17;
      // A figure given in the entry wins. Otherwise longer texts earn more, up to 400 characters,
      // and the position varies the result by a factor from 2 to 8. A text of 400 or more at index
      // 0 gets 490 * 2 * 2.3 = 2254 views.
      const views =
        entry.more?.views?.count ??
        Math.round((90 + Math.min(entry.text.length, 400)) * (2 + (index % 7)) * 2.3);
      // Likes and reposts follow from the views: 2254 gives 73 and 12. The entry's `more` is
      // spread last, so it overrides these defaults, as `marked_as_ads: 1` does for
      // advertisements.
      posts.push({
        id,
        owner_id,
        from_id: owner_id,
        date: unixTime(entry.ago),
        text: entry.text,
        attachments: entry.attach?.(owner_id) ?? [],
        post_type: 'post',
        marked_as_ads: 0,
        likes: { count: Math.round(views / 31), user_likes: 0, can_like: 1 },
        reposts: { count: Math.round(views / 190) },
        views: { count: views },
        ...entry.more,
      });
      // Adds one comment to the shared list and returns it, because the replies need its id and
      // its author. Whatever is in `reply` is spread last and replaces the defaults, such as the
      // empty attachments.
      const add = (person: number, text: string, reply: Partial<KeptComment> = {}) => {
        const comment: KeptComment = {
          id: id + comments.length + 1,
          owner_id,
          post_id: id,
          from_id: person === 0 ? owner_id : FIRST_PERSON + person,
          date: unixTime(Math.max(1, entry.ago - 11 * (comments.length + 1))),
          text,
          attachments: [],
          likes: { count: comments.length % 5, user_likes: 0, can_like: 1 },
          ...reply,
        };
        comments.push(comment);
        return comment;
      };
      // A comment is stored before its replies, so a reply can always point at something already
      // in the list.
      for (const [person, said, ...replies] of entry.comments ?? []) {
        // A plain string and an object are brought to one form; `shown` then holds the
        // attachments, or nothing for a string.
        const { text, ...shown } = typeof said === 'string' ? { text: said } : said;
        const { id: reply_to_comment, from_id: reply_to_user } = add(person, text, shown);
        // Replies answer the opening comment, not one another. When person 9 asks about a soup
        // without meat, the kitchen's answer carries that comment's id and FIRST_PERSON + 9 as the
        // user.
        for (const [from, answer] of replies)
          add(from, answer, { reply_to_comment, reply_to_user });
      }
    }
  }
  return { posts, comments };
}
