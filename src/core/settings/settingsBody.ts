import { findCommunity } from '@/core/community/findCommunity';
import { BirthdayConfigSchema } from '@/records/settings/birthday';
import { CommentGuardConfigSchema } from '@/records/settings/guard';
import type { GroupEntry, Settings } from '@/records/settings/settings';
import { utcNow } from '@/records/stamps';
import { isSame } from '../isSame';
import type { GroupBody } from './settingsForm';

/** What a save sends: the whole record or some of its fields. */
export type SettingsBody = Partial<Omit<Settings, 'groups'>> & { groups?: GroupBody[] };

/** Old values of these would undo what their own screens have saved. */
export function withoutServiceKept(body: SettingsBody): SettingsBody {
  if (!body.groups) return body;
  const groups = (body.groups as Partial<GroupEntry>[]).map(
    ({ comment_guard, birthday, story_link_supported, ...group }) => group as GroupBody,
  );
  return { ...body, groups };
}

/** The record as it will look once the body is saved. */
export function withBody(record: Settings, body: SettingsBody): Settings {
  const groups = withoutServiceKept(body).groups?.map((group) => ({
    ...(findCommunity(record.groups, group.group_id) ?? {
      story_link_supported: null,
      comment_guard: CommentGuardConfigSchema.parse({}),
      birthday: BirthdayConfigSchema.parse({}),
    }),
    ...group,
  }));
  const { id, created_at } = record;
  return {
    ...record,
    ...body,
    groups: groups ?? record.groups,
    ...{ id, created_at, updated_at: utcNow(), is_deleted: false },
  };
}

/** Whether the list of models and the balance will change with this save. */
export function changesAi(body: SettingsBody, record: Settings): boolean {
  const keys = [
    'ai_provider',
    'ai_model',
    'ai_api_key_groq',
    'ai_api_key_proxyapi',
    'ai_api_key_openrouter',
  ] as const;
  return keys.some((key) => key in body && body[key] !== record?.[key]);
}

/**
 * The same changes on top of what the service holds now: `body` was made from `base`, and other
 * devices may have saved since.
 */
export function rebaseSettings(
  body: SettingsBody,
  base: Settings | undefined,
  stored: Settings,
): SettingsBody {
  if (!base || !stored) return body;
  const rebased = rebaseFields<SettingsBody>(body, base, stored);
  if (body.groups) rebased.groups = rebaseGroups(body.groups, base.groups, stored.groups);
  return rebased;
}

function rebaseGroups(written: GroupBody[], base: GroupBody[], stored: GroupBody[]): GroupBody[] {
  const kept = written.flatMap((group) => {
    const before = findCommunity(base, group.group_id);
    const now = findCommunity(stored, group.group_id);
    if (before && now) return rebaseFields(group, before, now);
    // Removed elsewhere, or added here.
    return before ? [] : (now ?? group);
  });
  const addedElsewhere = stored.filter(
    (group) => !findCommunity(base, group.group_id) && !findCommunity(kept, group.group_id),
  );
  return [...kept, ...addedElsewhere];
}

function rebaseFields<T extends object>(written: T, base: T, stored: T): T {
  const fields = Object.entries(written).map(([name, value]) => {
    const key = name as keyof T;
    return [key, key in stored && isSame(value, base[key]) ? stored[key] : value];
  });
  return Object.fromEntries(fields) as T;
}

type Versions = { stored: Settings; saved: Settings; now: Settings };

/** Whether something that `body` changed is back at what was stored before: someone saved an old copy. */
export function isUndone(body: SettingsBody, versions: Versions): boolean {
  const { stored, saved, now } = versions;
  if (!stored) return false;
  if (LISTS.some((name) => name in body && isEntryUndone(name, versions))) return true;
  const [before, written, after] = [stored, saved, now].map((record) => fieldsOf(body, record));
  const names = Object.keys({ ...before, ...written });
  return names.some(
    (name) => !isSame(written?.[name], before?.[name]) && isSame(after?.[name], before?.[name]),
  );
}

/** Saved whole, so an old copy that gained an entry elsewhere is not what was stored before. */
const LISTS = [
  'ai_custom_buttons',
  'ai_hidden_presets',
  'text_replacements',
  'tg_forward_groups',
] as const;

function isEntryUndone(name: (typeof LISTS)[number], { stored, saved, now }: Versions): boolean {
  const lists: unknown[][] = [stored, saved, now].map((record) => record[name] ?? []);
  return lists.flat().some((entry) => {
    const [before, written, after] = lists.map((list) => list.some((one) => isSame(one, entry)));
    return written !== before && after === before;
  });
}

/** The record's values of the fields that `body` writes, those of the communities among them. */
function fieldsOf(body: SettingsBody, record: Settings): Record<string, unknown> {
  const written = Object.keys(body).filter((name) => name !== 'groups');
  const ownFields = written.map((name) => [name, record[name as keyof Settings]]);
  const groups = withoutServiceKept({ groups: body.groups && record.groups }).groups ?? [];
  const groupFields = groups.flatMap((group) =>
    Object.entries(group).map(([name, value]) => [`${group.group_id} ${name}`, value]),
  );
  return Object.fromEntries([...ownFields, ...groupFields]);
}
