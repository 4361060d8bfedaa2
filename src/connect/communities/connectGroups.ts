import { normalizeGroupId } from '@/core/community/communityIds';
import { saveSettings } from '@/core/settings/saveSettings';
import { newGroupDraft } from '@/core/settings/settingsForm';

/** Adds communities to those that the account publishes to, each once. */
export function connectGroups(added: { id: string; name: string }[]) {
  return saveSettings((form) => {
    const known = new Set(form.groups.map(({ group_id }) => normalizeGroupId(group_id)));
    const missing = added.filter(({ id }) => !known.has(id) && known.add(id));
    const connected = missing.map(({ id, name }) => newGroupDraft(id, name));
    return { ...form, groups: [...form.groups, ...connected] };
  });
}
