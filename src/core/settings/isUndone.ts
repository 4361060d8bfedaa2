import type { Settings } from '@/records/settings/settings';
import { isSame } from '../isSame';
import { groupBody, type SettingsBody } from './settingsForm';

/**
 * Whether something that a save changed is `now` back at what was stored before: somebody has saved an old
 * copy of the record.
 */
export function isUndone(
  body: SettingsBody,
  stored: Settings,
  saved: Settings,
  now: Settings,
): boolean {
  const versions = [stored, saved, now];
  if (LISTS.some((name) => name in body && isEntryUndone(versions.map((each) => each[name] ?? []))))
    return true;
  const [before = {}, written = {}, after = {}] = versions.map((record) => fieldsOf(body, record));
  return Object.keys({ ...before, ...written }).some(
    (name) => !isSame(written[name], before[name]) && isSame(after[name], before[name]),
  );
}

/** Saved whole, so an old copy that gained an entry elsewhere is not what was stored before. */
const LISTS = [
  'ai_custom_buttons',
  'ai_hidden_presets',
  'text_replacements',
  'tg_forward_groups',
] as const;

const isEntryUndone = (lists: unknown[][]) =>
  lists.flat().some((entry) => {
    const [before, written, after] = lists.map((list) => list.some((one) => isSame(one, entry)));
    return written !== before && after === before;
  });

/** The record's values of the fields that `body` writes, those of the communities among them. */
function fieldsOf({ groups, ...body }: SettingsBody, record: Settings): Record<string, unknown> {
  const ownFields = Object.keys(body).map((name) => [name, record[name as keyof Settings]]);
  const groupFields = (groups ? record.groups : []).flatMap((group) =>
    Object.entries(groupBody(group)).map(([name, value]) => [`${group.group_id} ${name}`, value]),
  );
  return Object.fromEntries([...ownFields, ...groupFields]);
}
