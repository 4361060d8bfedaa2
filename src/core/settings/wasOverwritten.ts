import type { Settings } from '@/records/settings/settings';
import { isDeepEqual } from '../isDeepEqual';
import { type GroupBody, type SettingsBody, toGroupBody } from './settingsForm';

/**
 * True when a field that a save has changed is `now` back at its value from before: another device has saved the
 * older record.
 */
export function wasOverwritten(
  body: SettingsBody,
  stored: Settings,
  saved: Settings,
  now: Settings,
): boolean {
  const versions = [stored, saved, now].map((record) => pickFields(body, record));
  const names = Object.keys(Object.assign({}, ...versions));
  return names.some((name) => {
    const values = versions.map((fields) => fields[name]);
    return isReverted(values) || (values.every(Array.isArray) && isEntryReverted(values));
  });
}

const isReverted = ([before, written, after]: unknown[]) =>
  !isDeepEqual(written, before) && isDeepEqual(after, before);

/**
 * Compares lists entry by entry: an older list that another device has saved together with a new entry of its own
 * equals neither version.
 */
const isEntryReverted = (lists: unknown[][]) =>
  lists
    .flat()
    .some((entry) => isReverted(lists.map((list) => list.some((one) => isDeepEqual(one, entry)))));

/** The record's values of the fields in `body`, including each community's. */
function pickFields({ groups, ...body }: SettingsBody, record: Settings): Record<string, unknown> {
  const ownFields = Object.keys(body).map((name) => [name, record[name as keyof Settings]]);
  const groupFields = (groups ? record.groups : []).flatMap((group) => {
    const { bot, ...fields } = toGroupBody(group);
    return Object.entries({ ...fields, ...splitBot(bot) }).map(([name, value]) => [
      `${group.group_id} ${name}`,
      value,
    ]);
  });
  return Object.fromEntries([...ownFields, ...groupFields]);
}

/** The buttons of a bot are saved one by one too, and its revision is none of the user's. */
function splitBot(bot: GroupBody['bot']): Record<string, unknown> {
  if (bot?.version !== 2) return { bot };
  const { scenarios, rev, ...others } = bot;
  return {
    bot: others,
    ...Object.fromEntries((scenarios ?? []).map((button) => [`bot ${button.id}`, button])),
  };
}
