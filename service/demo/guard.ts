/*
 * Supplies the comment guard of the demo communities with rules, a list of bans and a journal of
 * caught comments. The three are written to agree: patterns named in the journal are taken from
 * the rules, and the person banned forever in the journal also stands in the bans, both three days
 * back. demoJournal attaches each caught comment to a post from the demo walls.
 */
import type { CommentGuardConfig } from '@/records/settings/guard';
import type { KeptEvent } from '../guard/journal';
import type { Ban } from '../vk/bans';
import { unixTime } from '../vk/vkRecords';
import { findNewestPost } from '../vk/wallRecords';
import { BARGAINS, KITCHEN, TOWN } from './communities';
import { daytime } from './daytime';
import { demoPeople, FIRST_PERSON } from './people';
import { demoWalls } from './walls/demoWalls';

/**
 * In minutes, the unit that unixTime and daytime are given here.
 */
const DAY = 24 * 60;

/**
 * An action without effect. Rules spread it and then override the fields they need, so the spread
 * has to come first.
 */
const nothing = { reply: '', ban: null, ban_on_repeat: false } as const;

/** The rules of the demo communities, by their numbers. */
export const demoRules: Record<string, Partial<CommentGuardConfig>> = {
  [TOWN]: {
    enabled: true,
    links_external: true,
    allowed_domains: ['gosuslugi.ru', 'rzd.ru'],
    links_action: {
      reply: '{имя}, ссылки в комментариях запрещены — пишите в сообщения сообщества',
      ban: null,
      ban_on_repeat: false,
    },
    stop_words: [
      { pattern: 'казин*', action: { ...nothing, ban: 'forever' } },
      { pattern: '*ставк*', action: null },
      { pattern: 'заработок без вложений', action: null },
      { pattern: 'займ*', action: null },
    ],
    stop_words_action: { ...nothing, ban: 'week', ban_on_repeat: true },
    flood: true,
  },
  [KITCHEN]: { enabled: true, observe: true, links_external: true },
};

/**
 * unixTime counts minutes back from now, so a negative argument lies ahead: -5 * DAY is an end in
 * five days. The ban with end_date 0 is the one that the journal calls "forever". A banned
 * community is given by its negated number, as with BARGAINS.
 */
export const demoBans = (): Ban[] => [
  {
    group_id: TOWN,
    owner_id: FIRST_PERSON + 11,
    date: unixTime(3 * DAY),
    end_date: 0,
    reason: 1,
    comment: 'Реклама казино под каждой записью',
  },
  {
    group_id: TOWN,
    owner_id: FIRST_PERSON + 10,
    date: unixTime(2 * DAY),
    end_date: unixTime(-5 * DAY),
    reason: 2,
    comment: '',
  },
  {
    group_id: TOWN,
    owner_id: -BARGAINS,
    date: unixTime(20 * DAY),
    end_date: unixTime(-10 * DAY),
    reason: 4,
    comment: 'Скидки вместо ответов',
  },
];

/**
 * ago is in minutes and person is an index into demoPeople(); group may be left out and then means
 * TOWN.
 */
type Caught = Partial<KeptEvent> & { ago: number; person: number; group?: number };

/**
 * Keep matched equal to a pattern in demoRules. In the first entry the letters of «ставк» stand
 * inside «доставка», an ordinary question caught by a pattern with a star at both ends. The last
 * entry is "observed" because KITCHEN's rules set observe.
 */
const caught: Caught[] = [
  {
    ago: 25,
    person: 4,
    rule: 'stop_word',
    matched: '*ставк*',
    text: 'А доставка до маяка есть? Бабушке тяжело подниматься.',
  },
  {
    ago: 3 * 60,
    person: 7,
    rule: 'link_external',
    text: 'Вот тут дешевле: skidki-vsem.example/akcia',
  },
  {
    ago: 3 * DAY,
    person: 11,
    rule: 'stop_word',
    matched: 'казин*',
    text: 'Лучшее казино города, первый раунд бесплатно!!!',
    action: 'deleted_banned',
    ban_term: 'forever',
  },
  {
    ago: 4 * DAY,
    person: 6,
    rule: 'flood',
    text: 'Подпишитесь на мой канал про море и закаты!',
    action: 'failed',
    error: 'ВКонтакте не ответил',
  },
  {
    group: KITCHEN,
    ago: 50,
    person: 8,
    rule: 'link_external',
    text: 'Похожий пирог, только с вишней: recepty.example/pirog',
    action: 'observed',
  },
];

/** What the guard did in the demo communities lately. */
export const demoJournal = (): Partial<KeptEvent>[] => {
  const { posts } = demoWalls();
  // What remains in event is spread last, so an entry can replace any derived field.
  return caught.map(({ ago, person, group = TOWN, ...event }, index) => {
    const time = daytime(ago);
    // Posts dated at or after the event are dropped first, so that a comment never stands under a
    // post younger than itself.
    const post = findNewestPost(
      posts.filter(({ date }) => date < time),
      group,
    );
    const { id, first_name, last_name } = demoPeople()[person] ?? {};
    // The index in comment_id separates comments caught under the same post: with post 500, the
    // first two entries would get 510 and 511.
    return {
      group_id: String(group),
      comment_id: post.id + 10 + index,
      object_id: post.id,
      from_id: id,
      from_name: `${first_name} ${last_name}`,
      created_at: new Date(time * 1000).toISOString(),
      ...event,
    };
  });
};
