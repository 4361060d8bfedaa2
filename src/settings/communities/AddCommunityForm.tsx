import { useState } from 'react';
import {
  findCommunity,
  NOT_A_GROUP,
  normalizeGroupId,
  parseTypedGroupId,
} from '@/core/community/communityIds';
import { toast } from '@/core/toast';
import { FormSheet } from '@/ui/form/FormSheet';
import { LabelledField } from '@/ui/form/LabelledField';
import { useSettingsForm } from '../form/SettingsFormProvider';

type Props = { isOpen: boolean; onClose: () => void };

/** Puts a community into the form; it is added for good by "Сохранить". */
export function AddCommunityForm({ isOpen, onClose }: Props) {
  const { form, addGroup } = useSettingsForm();
  const [link, setLink] = useState('');
  const [name, setName] = useState('');

  function close() {
    setLink('');
    setName('');
    onClose();
  }

  async function add() {
    const id = parseTypedGroupId(link);
    const problem = findProblem(id);
    if (!id || problem) {
      toast.error(problem);
      return false;
    }
    addGroup(id, name.trim());
    return true;
  }

  function findProblem(id: string | null): string {
    if (!link.trim() || !name.trim()) return 'Заполните ID и название сообщества';
    if (!id) return NOT_A_GROUP;
    return findCommunity(form.groups, id) ? 'Сообщество с таким ID уже добавлено' : '';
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
