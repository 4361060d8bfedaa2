import type { Settings } from '@/records/settings/settings';
import { isDeepEqual } from '../isDeepEqual';
import { groupBody, type SettingsBody } from './settingsForm';

/**
 * Whether something that a save changed is `now` back at what was stored before: somebody has saved an old
 * copy of the record.
 */
export function wasOverwritten(
  body: SettingsBody,
  stored: Settings,
  saved: Settings,
  now: Settings,
): boolean {
  const versions = [stored, saved, now].map((record) => fieldsOf(body, record));
  const names = Object.keys(Object.assign({}, ...versions));
  return names.some((name) => {
    const values = versions.map((fields) => fields[name]);
    return isBack(values) || (values.every(Array.isArray) && isEntryBack(values));
  });
}

const isBack = ([before, written, after]: unknown[]) =>
  !isDeepEqual(written, before) && isDeepEqual(after, before);

/** Lists are saved whole, so an old copy that gained an entry elsewhere is not what was stored before. */
const isEntryBack = (lists: unknown[][]) =>
  lists
    .flat()
    .some((entry) => isBack(lists.map((list) => list.some((one) => isDeepEqual(one, entry)))));

/** The record's values of the fields that `body` writes, those of the communities among them. */
function fieldsOf({ groups, ...body }: SettingsBody, record: Settings): Record<string, unknown> {
  const ownFields = Object.keys(body).map((name) => [name, record[name as keyof Settings]]);
  const groupFields = (groups ? record.groups : []).flatMap((group) =>
    Object.entries(groupBody(group)).map(([name, value]) => [`${group.group_id} ${name}`, value]),
  );
  return Object.fromEntries([...ownFields, ...groupFields]);
}
