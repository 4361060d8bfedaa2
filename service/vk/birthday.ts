/*
 * Publishes birthday greetings for a community at a set time, period after period, and records
 * each attempt as a run. setGreetings stores the config with an `anchor`, the first day of the
 * next period, and greetLater waits for that day's post time. When the wait ends, greet writes the
 * post and a run, the anchor moves past the period, and greetLater starts the next wait. Days are
 * handled as UTC midnights, and local time is written as if it were UTC, so that the two can be
 * compared directly.
 */
import { findCommunity } from '@/core/community/communityIds';
import {
  BIRTHDAY_DEFAULT_TEXT,
  type BirthdayConfig,
  BirthdayConfigSchema,
  type BirthdayRun,
} from '@/records/settings/birthday';
import { type Family, readBody, refuse } from '../family';
import { later } from '../later';
import { getSettings } from '../settings';
import { withValues } from '../variables';
import { type Account, perAccount } from '../world';
import { attachmentsAtVk } from './attachments';
import { addPost, communityNumber, getVk } from './getVk';

const DAY_MS = 86_400_000;

/** A date without a time, such as "2027-01-31". */
const toDay = (time: number) => new Date(time).toISOString().slice(0, 10);

/** The runs by community, the newest first. */
const getRuns = perAccount(() => new Map<number, BirthdayRun[]>());

/**
 * A community without runs gives an empty list, which lets addRun spread it the first time.
 */
const listRuns = (account: Account, group: number) => getRuns(account).get(group) ?? [];

export function addRun(
  account: Account,
  group: number,
  run: Partial<BirthdayRun> & Pick<BirthdayRun, 'covered_start' | 'covered_end' | 'status'>,
) {
  const time = new Date().toISOString();
  const counts = { attempts: 1, names_count: 0, skipped_count: 0, posts_count: 0 };
  const rest = { vk_post_id: null, error: null, created_at: time, updated_at: time };
  // The caller's fields come last and override the defaults, as with `attempts: 3` for a missing
  // token. The new run goes in front, which keeps the newest first.
  getRuns(account).set(group, [{ ...counts, ...rest, ...run }, ...listRuns(account, group)]);
}

/** People at this VK have a birthday every five days, so that greetings always have names. */
const hasBirthday = (person: number, day: number) => (person - day / DAY_MS) % 5 === 0;

/** Publishes the greetings for the birthdays from one day to another, both included. */
export function greet(
  account: Account,
  group: number,
  { text, image_url }: Pick<BirthdayConfig, 'text' | 'image_url'>,
  [start, end]: [number, number],
  date?: number,
) {
  const covered = { covered_start: toDay(start), covered_end: toDay(end) };
  // Without a VK token nothing is posted, but the failure is still kept as a run.
  if (!getSettings(account).vk_token) {
    const error = 'нет входа ВКонтакте';
    return addRun(account, group, { ...covered, status: 'error', attempts: 3, error });
  }
  const vk = getVk(account);
  // The 1 counts the last day too: an end two days after the start gives 2 + 1 = 3 days. Both ends
  // must be UTC midnights, since hasBirthday needs whole day numbers.
  const days = Array.from({ length: (end - start) / DAY_MS + 1 }, (_, day) => start + day * DAY_MS);
  // Person 3 matches day number 20003, as -20000 divides by 5. Any five days in a row cover every
  // whole id, so "empty" can only come up in shorter spans or when VK has no people.
  const greeted = vk.people.filter(({ id }) => days.some((day) => hasBirthday(id, day)));
  if (greeted.length === 0) return addRun(account, group, { ...covered, status: 'empty' });
  const names = greeted.map(
    ({ id, first_name, last_name }) => `[id${id}|${first_name} ${last_name}]`,
  );
  // An empty text falls back to the default one. Variables are filled in before the names are
  // added, so the names themselves are never searched for variables.
  const post = addPost(vk, {
    owner_id: -group,
    text: `${withValues(account, group, text || BIRTHDAY_DEFAULT_TEXT)}\n\n${names.join('\n')}`,
    attachments: image_url
      ? attachmentsAtVk(account, -group, [{ type: 'photo', url: image_url }])
      : [],
    ...(date && { date }),
  });
  const counts = { names_count: greeted.length, posts_count: 1, vk_post_id: post.id };
  return addRun(account, group, { ...covered, status: 'posted', ...counts });
}

/** The last day of the period in which `day` lies. */
function endOfPeriod(day: number, period: BirthdayConfig['period']): number {
  const date = new Date(day);
  // A week ends on Sunday, which is day 0. From a Wednesday, (7 - 3) % 7 adds 4 days; on a Sunday
  // the remainder makes 7 into 0, so the period ends that same day.
  if (period === 'week') return day + ((7 - date.getUTCDay()) % 7) * DAY_MS;
  // Day 0 of the next month is the last day of this one: any day in January 2027 gives 2027-01-31.
  if (period === 'month') return Date.UTC(date.getUTCFullYear(), date.getUTCMonth() + 1, 0);
  return period === '3days' ? day + 2 * DAY_MS : day;
}

/** The account's local time, as if it were UTC. */
function getLocalTime(account: Account): number {
  // A null zone becomes undefined, with which toLocaleString uses the zone of the running process.
  const timeZone = getSettings(account).timezone ?? undefined;
  // The Swedish format reads "2027-01-31 18:00:00"; with a T for the space and a Z at the end it
  // parses as UTC.
  return Date.parse(`${new Date().toLocaleString('sv-SE', { timeZone }).replace(' ', 'T')}Z`);
}

const toMoment = (day: string, time: string) => Date.parse(`${day}T${time}Z`);

/** The first day on which greetings can go out at this time. */
function findFirstDay(account: Account, time: string): string {
  const now = getLocalTime(account);
  // At 10:00 a post time of 12:00 still fits today, while 09:00 means tomorrow. A time equal to
  // the present moment also waits until tomorrow.
  return toDay(toMoment(toDay(now), time) > now ? now : now + DAY_MS);
}

/** Greets on the day that `anchor` names, and then in every period. */
function greetLater(account: Account, entry: string) {
  const config = findCommunity(getSettings(account).groups, entry)?.birthday;
  if (!config?.enabled || !config.anchor) return;
  // Both moments are local time written as UTC, so their difference is the true wait in
  // milliseconds, unless the zone's offset changes in between.
  const wait = toMoment(config.anchor, config.post_time) - getLocalTime(account);
  later(account, wait / 1000, () => {
    // Looks the community up again, as the settings may have changed during the wait. setGreetings
    // stores a new config object each time, so comparing by identity makes an outdated wait end
    // here without a post, and no timer has to be cancelled.
    const community = findCommunity(getSettings(account).groups, entry);
    const group = communityNumber(account, entry);
    // Changed or disconnected meanwhile.
    if (!group || !config.anchor || community?.birthday !== config) return;
    const start = Date.parse(config.anchor);
    const end = endOfPeriod(start, config.period);
    greet(account, group, config, [start, end]);
    // The next period starts the day after this one ends: a week begun on Wednesday runs to
    // Sunday, and later ones from Monday. This must be stored before greetLater below, which reads
    // the anchor from the settings.
    community.birthday = { ...config, anchor: toDay(end + DAY_MS) };
    greetLater(account, entry);
  });
}

/** Changes a community's greetings; a new schedule begins at the next chance. */
export function setGreetings(account: Account, groupId: string, config: BirthdayConfig) {
  const entry = findCommunity(getSettings(account).groups, groupId);
  if (!entry) refuse(404, 'Сообщество не подключено');
  const { enabled, period, post_time, anchor } = entry.birthday;
  // Editing just the text or picture keeps the planned day. Turning greetings on again, or another
  // period or time, calls for a new first day.
  const isSameSchedule =
    anchor && enabled && period === config.period && post_time === config.post_time;
  entry.birthday = {
    ...config,
    anchor: isSameSchedule ? anchor : findFirstDay(account, config.post_time),
  };
  greetLater(account, groupId);
}

/** Greetings for the members of a community on their birthdays. */
export const birthday: Family = (app) => {
  const path = '/vk/birthday/:group/config';

  function toReply(account: Account, groupId: string) {
    const entry = findCommunity(getSettings(account).groups, groupId);
    const group = entry && communityNumber(account, entry.group_id);
    if (!group) refuse(404, 'Сообщество не подключено');
    const config = entry.birthday;
    // The anchor is stored even while greetings are off, so it is told only when they are on.
    const first_post_on = config.enabled ? config.anchor : null;
    return { config, runs: listRuns(account, group), first_post_on };
  }

  app.get(path, (c) => c.json(toReply(c.var.account, c.req.param('group'))));

  app.put(path, async (c) => {
    const groupId = c.req.param('group');
    setGreetings(c.var.account, groupId, await readBody(c, BirthdayConfigSchema));
    return c.json(toReply(c.var.account, groupId));
  });
};
