/*
 * Keeps each account's garage items in memory and carries them through editing, scheduling,
 * publishing and deletion. No timer publishes posts: reading the list through `getGarageItems`,
 * which `findItem` also does, sends whatever is due. Items are changed in place, so callers hold
 * the stored object itself. Edits go through `touch`, which raises the revision that
 * `checkRevision` compares. Failed input ends the request by throwing, so checks have to come
 * before the changes.
 */
import type { z } from 'zod';
import { generateUuidv7, utcNow } from '@/records/idsAndTimes';
import { type GarageItem, GarageItemSchema, type GarageUpdate } from '@/records/posts/garage';
import { AD_WITHOUT_STORY_TEXT } from '@/records/posts/posts';
import { checked, refuse } from '../family';
import { later } from '../later';
import { addReport, endPlacement } from '../ord';
import { getSettings, hasVkLogin } from '../settings';
import { moveToTrash } from '../trash';
import { getVk } from '../vk/getVk';
import { type Account, perAccount } from '../world';
import { publishItem, setSourceLine } from './publishItem';
import { readSchedule } from './scheduleText';
import { withStats } from './withStats';

type Fields = Partial<z.input<typeof GarageItemSchema>>;

/**
 * Fields that break the schema end the request with 422, just as a bad body does.
 */
const newItem = (fields: Fields) =>
  checked(GarageItemSchema, { post_id: generateUuidv7(), ...fields });

const items = perAccount(({ data }) =>
  ((data.garage ?? []) as Fields[]).map((fields, index) => {
    // Seed items without dates are spaced a minute apart going back: index 0 was made one minute
    // ago, index 2 three. This keeps the order newest first, as `addItem` does by inserting at the
    // front.
    const made = new Date(Date.now() - 60_000 * (index + 1)).toISOString();
    return newItem({ created_at: made, updated_at: made, ...fields });
  }),
);

/**
 * The garage of an account, newest first. Publishes what is due first, so that nobody sees it wait; without a working
 * VK login the posts stay scheduled until the next one.
 */
export function getGarageItems(account: Account) {
  const all = items(account);
  if (!hasVkLogin(account)) return all;
  const now = utcNow();
  for (const item of all) {
    // The times are compared as text, which equals time order for ISO strings in UTC of one
    // format.
    if (item.status === 'scheduled' && item.scheduled_at && item.scheduled_at <= now) {
      // Sets the status to sent or failed on the stored item, so a due post is tried once and not
      // again at the next read.
      publish(account, item);
    }
  }
  return all;
}

export function addItem(account: Account, fields: Fields) {
  const item = newItem(fields);
  items(account).unshift(item);
  return item;
}

/**
 * Because due posts go out first, a post may gain a revision here. One at revision 3 that has just
 * become due is at 4 when the caller checks it, and a write with `if_rev=3` gets 409.
 */
export const findItem = (account: Account, id: string) =>
  getGarageItems(account).find((item) => item.id === id) ?? refuse(404, 'Записи больше нет');

/** Rejects a write that was based on an older revision of the post. */
export function checkRevision(item: GarageItem, revision: string | undefined) {
  // Without a revision the write goes through unchecked. Text that is no number becomes NaN,
  // equals nothing and is refused.
  if (revision === undefined || Number(revision) === item.edit_rev) return;
  refuse(409, 'Запись только что изменили', {
    'X-Team-Error': 'version_conflict',
    'X-Edit-Rev': String(item.edit_rev),
  });
}

function touch(item: GarageItem, changes: Partial<GarageItem>) {
  // Revision and time come last, so `changes` cannot override them.
  Object.assign(item, changes, { edit_rev: item.edit_rev + 1, updated_at: utcNow() });
}

/**
 * Collects the changes in `next` and checks them against the merged result before anything is
 * stored, so a refused update leaves the item as it was.
 */
export function updateItem(account: Account, item: GarageItem, update: GarageUpdate) {
  const { text, attachments, source_template, ...changes } = update;
  const next: Partial<GarageItem> = { ...changes };
  if (text !== undefined) next.post_text = text;
  if (attachments !== undefined) next.post_attachments = attachments;
  // A time alone decides the status: a date makes the post scheduled, `null` makes it pending. A
  // status sent along takes precedence.
  if (update.scheduled_at !== undefined && update.status === undefined) {
    next.status = update.scheduled_at ? 'scheduled' : 'pending';
  }
  if (update.story_enabled !== undefined) next.story_error = null;
  if (update.story_enabled === false) next.story_only = false;
  // Runs after the line that clears `story_only`, so a request with `story_only: true` ends with
  // the story enabled even if it also says `story_enabled: false`.
  if (update.story_only) Object.assign(next, { story_enabled: true, replace_previous: false });

  // The rules below concern pairs of fields, of which the update may bring just one; the other
  // comes from the stored item.
  const result = { ...item, ...next };
  if (result.status === 'scheduled') {
    if (!result.scheduled_at) refuse(422, 'Назначьте время публикации');
    // Looks at a newly sent time only, so editing the text of a scheduled post does not test its
    // old time again.
    if (next.scheduled_at) checkTime(next.scheduled_at);
    Object.assign(next, { fail_reason: null, publish_warning: null });
  }
  if (result.is_ad && (result.story_enabled || result.story_only))
    refuse(422, AD_WITHOUT_STORY_TEXT);
  if (next.target_group) checkCommunity(account, next.target_group);
  if (result.ord_advertiser_name && result.ord_advertiser_inn)
    next.bot_advertiser_incomplete = false;
  touch(item, next);
  setSourceLine(account, item, source_template);

  // Text and attachments are passed on to the posts of the series that are still scheduled. With
  // four children of which two are out, the edit reaches the other two; a change of time or
  // settings stays with this item.
  const content = { post_text: next.post_text, post_attachments: next.post_attachments };
  const carried = Object.entries(content).filter(([, value]) => value !== undefined);
  if (carried.length === 0) return;
  for (const child of items(account)) {
    if (child.parent_id === item.id && child.status === 'scheduled') {
      touch(child, Object.fromEntries(carried));
    }
  }
}

function checkTime(time: string) {
  // Allows a minute of delay: a time 30 seconds ago passes and goes out at the next read, one two
  // minutes ago is refused.
  if (Date.parse(time) < Date.now() - 60_000) refuse(422, 'Это время уже прошло');
}

export function checkCommunity(account: Account, id: string) {
  if (!getSettings(account).groups.some(({ group_id }) => group_id === id)) {
    refuse(422, 'Это сообщество не подключено');
  }
}

/** Deletes an item. Returns whether it can be restored from the trash. */
export function removeItem(account: Account, item: GarageItem, hard = false) {
  const all = items(account);
  // Needs the stored object, not a copy: `indexOf` compares by identity, and its -1 would make
  // `splice` cut off the last item.
  all.splice(all.indexOf(item), 1);
  if (hard || !getSettings(account).trash_enabled) return false;
  const { id, post_text, target_group, status } = item;
  const name = post_text?.trim().slice(0, 512) || 'Без текста';
  // The closure keeps the whole item, and restoring puts it at the front whatever its former
  // place.
  const restore = () => {
    // The scheduled time has passed while it was in the trash: it must not be published at once.
    if (item.status === 'scheduled' && item.scheduled_at && item.scheduled_at <= utcNow()) {
      touch(item, { status: 'pending', scheduled_at: null });
    }
    all.unshift(item);
  };
  const entry = { id, entity_type: 'garage', name, details: status } as const;
  moveToTrash(account, entry, restore, target_group);
  return true;
}

export function publish(account: Account, item: GarageItem) {
  // One that was deleted from the wall can go out again.
  if (withStats(account, item).status === 'sent') refuse(409, 'Этот пост уже вышел');
  // A failure comes back as fields, not as an exception, and is stored by `touch` below like a
  // success.
  const published = publishItem(account, item);
  if (item.replace_previous && published.status === 'sent') {
    // Root and children share the root's id as the key. When C of the series A, B, C goes out, A
    // and B leave the wall. This waits for a successful publication, so a failed one leaves the
    // earlier posts up.
    const series = item.parent_id ?? item.id;
    const older = items(account).filter(
      (other) => other !== item && [other.id, other.parent_id].includes(series),
    );
    takeOffTheWall(account, older);
  }
  touch(item, published);
  if (item.is_ad && published.status === 'sent') beginPlacement(account, item);
}

function takeOffTheWall(account: Account, published: GarageItem[]) {
  // Items that were not published have no post id and match nothing on the wall.
  const gone = published.map(({ vk_post_id }) => vk_post_id);
  const vk = getVk(account);
  vk.posts = vk.posts.filter(({ owner_id, id }) => !gone.includes(`${owner_id}_${id}`));
}

function beginPlacement(account: Account, item: GarageItem) {
  addReport(account, item);
  if (!item.ord_delete_at) return;
  // The delay is in seconds, hence the division of the milliseconds.
  later(account, (Date.parse(item.ord_delete_at) - Date.now()) / 1000, () => {
    takeOffTheWall(account, [item]);
    touch(item, { status: 'deleted_from_vk' });
    endPlacement(account, item);
  });
}

/**
 * The root takes the first date and a copy is made for each further one: 31 dates give the root
 * and 30 children.
 */
export function makeSeries(
  account: Account,
  root: GarageItem,
  request: { schedule_text: string; is_ad: boolean; replace_previous: boolean; offset: number },
) {
  const { dates, error } = readSchedule(request.schedule_text, request.offset);
  if (error) refuse(422, error);
  const { schedule_text, is_ad, replace_previous } = request;
  // Inside this function `later` is the remaining dates and hides the imported function.
  const [first, ...later] = dates;
  touch(root, {
    status: 'scheduled',
    scheduled_at: first,
    schedule_text,
    is_ad,
    replace_previous,
    fail_reason: null,
    publish_warning: null,
  });
  // Copied after `touch`, so children inherit the schedule and the ad settings. Id, times and
  // revision are left out because each child needs its own.
  const { id, created_at, updated_at, edit_rev, ...content } = structuredClone(root);
  const children = later.map((scheduled_at) =>
    addItem(account, { ...content, scheduled_at, parent_id: id }),
  );
  return [root, ...children];
}

const OFF_THE_WALL: GarageItem['status'][] = ['failed', 'deleted_from_vk'];

/** The nearest posts of a community before and after a moment. */
export function neighbors(all: GarageItem[], group: string, moment: string, without?: string) {
  const timed = all
    .filter(({ id, target_group }) => target_group === group && id !== without)
    .filter(({ status, scheduled_at }) => scheduled_at && !OFF_THE_WALL.includes(status))
    .map(({ id, post_text, scheduled_at, status }) => {
      return { id, text: post_text ?? '', datetime: scheduled_at ?? '', status };
    })
    .sort((a, b) => a.datetime.localeCompare(b.datetime));
  // Brings the moment into the form of the stored times for the text comparison. An unreadable
  // date throws here, so the caller has to check it. A post at exactly this moment counts as
  // before.
  const time = new Date(moment).toISOString();
  return {
    before: timed.findLast(({ datetime }) => datetime <= time) ?? null,
    after: timed.find(({ datetime }) => datetime > time) ?? null,
  };
}
