import { useState } from 'react';
import { NOT_A_GROUP, normalizeGroupId, parseTypedGroupId } from '@/core/community/communityIds';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import { saveSettings } from '@/core/settings/saveSettings';
import { useSettings } from '@/core/settings/settings';
import { newGroupDraft } from '@/core/settings/settingsForm';
import { toast } from '@/core/toast';
import { toggleItem } from '@/core/toggleItem';
import type { Settings } from '@/records/settings/settings';
import { sanitizeText } from '@/ui/format/sanitizeText';
import { useMounted } from '@/ui/useMounted';
import { useEditorGroups } from './useEditorGroups';

type Options = {
  /** Called with the settings that now contain the communities. */
  onSaved: (settings: Settings) => void;
  /** Called instead when nothing was chosen besides the communities that are connected already. */
  onConfirmed: () => Promise<void>;
  onBusy: (busy: boolean) => void;
};

/**
 * State of the community step: the user's VK communities, which of them are selected, and one typed by
 * hand.
 */
export function useCommunityStep({ onSaved, onConfirmed, onBusy }: Options) {
  const { data: settings } = useSettings();
  const list = useEditorGroups();
  const [selected, setSelected] = useState<readonly number[]>([]);
  const [link, setLink] = useState('');
  const [name, setName] = useState('');
  const [saving, setSaving] = useState(false);
  const [error, setError] = useState('');
  const isMounted = useMounted();

  const known = new Set(settings?.groups.map(({ group_id }) => normalizeGroupId(group_id)));
  const groups = (list.data ?? []).map((group) => {
    const connected = group.connected || known.has(String(group.id));
    return { ...group, connected, checked: connected || selected.includes(group.id) };
  });
  const chosen = groups.filter(({ connected, checked }) => checked && !connected);
  const hasConnected = known.size > 0 || groups.some(({ connected }) => connected);
  const isTyped = Boolean(link.trim() && name.trim());
  const isHalfTyped = Boolean(link.trim() || name.trim()) && !isTyped;

  async function save() {
    if (saving || !settings) return;
    const added = chosen.map((group) => ({ id: String(group.id), name: group.name }));
    const typed = isTyped && parseTypedGroupId(link);
    if (isTyped && !typed) {
      setError(NOT_A_GROUP);
      return;
    }
    if (typed) added.push({ id: typed, name: name.trim() });
    setSaving(true);
    onBusy(true);
    setError('');
    try {
      if (added.length > 0) {
        const saved = await connectGroups(added);
        // A shared key can lead back to this step.
        setLink('');
        setName('');
        onSaved(saved);
      } else await onConfirmed();
    } catch (failure) {
      const text = extractErrorMessage(failure);
      if (isMounted.current) setError(text);
      else toast.error(text);
    }
    setSaving(false);
    onBusy(false);
  }

  return {
    list,
    groups,
    chosenCount: chosen.length,
    toggle: (id: number) => setSelected((ids) => toggleItem(ids, id)),
    link,
    setLink: (text: string) => setLink(sanitizeText(text)),
    name,
    setName: (text: string) => setName(sanitizeText(text)),
    saving,
    error,
    canSave: Boolean(settings) && !isHalfTyped && (hasConnected || chosen.length > 0 || isTyped),
    save,
  };
}

/** Adds communities to those that the account publishes to, each once. */
function connectGroups(added: { id: string; name: string }[]) {
  return saveSettings((form) => {
    const known = new Set(form.groups.map(({ group_id }) => normalizeGroupId(group_id)));
    const missing = added.filter(({ id }) => !known.has(id) && known.add(id));
    const connected = missing.map(({ id, name }) => newGroupDraft(id, name));
    return { ...form, groups: [...form.groups, ...connected] };
  });
}
