import { normalizeGroupId } from '@/core/community/normalizeGroupId';
import { saveSettings } from '@/core/settings/saveSettings';
import { newGroupDraft } from '@/core/settings/settingsForm';

/** Adds communities to those that the account publishes to, each once. */
export function connectGroups(added: { id: string; name: string }[]) {
  return saveSettings(({ groups }) => {
    const known = new Set(groups.map(({ group_id }) => normalizeGroupId(group_id)));
    const missing = added.filter(({ id }) => !known.has(id) && known.add(id));
    return { groups: [...groups, ...missing.map(({ id, name }) => newGroupDraft(id, name))] };
  });
}
