/*
 * Takes a link or ID and a name, and puts a new community into the settings form once they pass
 * the checks in `add`. The typed text is first parsed, then looked up through the VK API, and the
 * id found there is what the form receives. Each refusal shows a toast and gives `false` to
 * `FormSheet`, while success gives `true`.
 */
import { useState } from 'react';
import {
  NOT_A_GROUP,
  normalizeGroupId,
  parseTypedGroupId,
  UNKNOWN_GROUP,
} from '@/core/community/communityIds';
import { toast } from '@/core/toast';
import { FormSheet } from '@/ui/form/FormSheet';
import { LabelledField } from '@/ui/form/LabelledField';
import { findTypedCommunity } from '@/vk/community';
import { useAdminVkApi } from '@/vk/useAdminVkApi';
import { takeRemovedEdits } from '../form/removedEdits';
import { useSettingsForm } from '../form/SettingsFormProvider';

type Props = { isOpen: boolean; onClose: () => void };

/** Puts a community into the form; it is added for good by "Сохранить". */
export function AddCommunityForm({ isOpen, onClose }: Props) {
  const { findGroup, addGroup } = useSettingsForm();
  const vk = useAdminVkApi();
  const [link, setLink] = useState('');
  const [name, setName] = useState('');

  // The parent keeps this component mounted when the sheet closes, so without the clearing the
  // next opening would show the old input.
  function close() {
    setLink('');
    setName('');
    onClose();
  }

  async function add() {
    if (!link.trim() || !name.trim()) return refuse('Заполните ID и название сообщества');
    const typed = parseTypedGroupId(link);
    if (!typed) return refuse(NOT_A_GROUP);
    const id = await findTypedCommunity(vk, typed);
    if (!id) return refuse(UNKNOWN_GROUP);
    // Compares the id that the lookup returned, not the typed text, so this check can't move above
    // the lookup.
    if (findGroup(id)) return refuse('Сообщество с таким ID уже добавлено');
    // The await finishes before `addGroup` is called, so the group enters the form together with
    // what was taken for its id. Being last, it takes nothing for an attempt that was refused.
    addGroup(id, name.trim(), await takeRemovedEdits(id));
    return true;
  }

  function refuse(problem: string) {
    toast.error(problem);
    return false;
  }

  return (
    <FormSheet
      value={isOpen || null}
      onClose={close}
      title={() => 'Новое сообщество'}
      submit="Добавить"
      isChanged={link !== '' || name !== ''}
      onSubmit={add}
    >
      {() => (
        <>
          <LabelledField
            label="ID или ссылка VK"
            placeholder="vk.com/novosti_goroda"
            max={255}
            paste={normalizeGroupId}
            value={link}
            onChangeText={setLink}
          />
          <LabelledField
            label="Название"
            placeholder="Новости города"
            autoCapitalize="sentences"
            max={255}
            value={name}
            onChangeText={setName}
          />
        </>
      )}
    </FormSheet>
  );
}
