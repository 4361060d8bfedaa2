import { useState } from 'react';
import {
  findCommunity,
  NOT_A_GROUP,
  parseTypedGroupId,
  UNKNOWN_GROUP,
} from '@/core/community/communityIds';
import { saveSettings } from '@/core/settings/saveSettings';
import { useSettings } from '@/core/settings/settings';
import { newGroupDraft } from '@/core/settings/settingsForm';
import { toggleItem } from '@/core/toggleItem';
import type { Settings } from '@/records/settings/settings';
import { useProblem } from '@/ui/form/useProblem';
import { sanitizeText } from '@/ui/format/sanitizeText';
import { findTypedCommunity } from '@/vk/community';
import { useAdminVkApi } from '@/vk/useAdminVkApi';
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
  const vk = useAdminVkApi();
  const list = useEditorGroups();
  const [selected, setSelected] = useState<readonly number[]>([]);
  const [link, setLink] = useState('');
  const [name, setName] = useState('');
  const [saving, setSaving] = useState(false);
  const { problem, setProblem, tellProblem } = useProblem('Сообщество не подключено');

  const groups = (list.data ?? []).map((group) => {
    const connected =
      group.connected || findCommunity(settings?.groups, String(group.id)) !== undefined;
    return { ...group, connected, checked: connected || selected.includes(group.id) };
  });
  const chosen = groups.filter(({ connected, checked }) => checked && !connected);
  const hasConnected =
    Boolean(settings?.groups.length) || groups.some(({ connected }) => connected);
  const isTyped = Boolean(link.trim() && name.trim());
  const isHalfTyped = Boolean(link.trim() || name.trim()) && !isTyped;

  async function save() {
    if (saving || !settings) return;
    const added = chosen.map((group) => ({ id: String(group.id), name: group.name }));
    const typed = isTyped && parseTypedGroupId(link);
    if (isTyped && !typed) {
      setProblem(NOT_A_GROUP);
      return;
    }
    setSaving(true);
    onBusy(true);
    setProblem(null);
    try {
      const id = typed && (await findTypedCommunity(vk, typed));
      if (id === null) throw new Error(UNKNOWN_GROUP);
      if (id) added.push({ id, name: name.trim() });
      if (added.length > 0) {
        const saved = await connectGroups(added);
        // A shared key can lead back to this step.
        setLink('');
        setName('');
        onSaved(saved);
      } else await onConfirmed();
    } catch (failure) {
      tellProblem(failure);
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
    problem,
    canSave: Boolean(settings) && !isHalfTyped && (hasConnected || chosen.length > 0 || isTyped),
    save,
  };
}

/** Adds communities to those that the account publishes to, each once. */
function connectGroups(added: { id: string; name: string }[]) {
  return saveSettings((form) => {
    const groups = [...form.groups];
    for (const { id, name } of added) {
      if (!findCommunity(groups, id)) groups.push(newGroupDraft(id, name));
    }
    return { ...form, groups };
  });
}
