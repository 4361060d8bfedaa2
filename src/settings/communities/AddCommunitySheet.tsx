/*
 * Takes the id and name of a new community, typed or filled in by a chip, and adds a draft of it
 * to the settings form. The chips offer groups from `useEditorGroups` and only write into the same
 * two text fields, so both ways pass the same checks in `problemOf`. The id is derived from the
 * text of the link field alone, both for the check and for the marked chip.
 */
import { useState } from 'react';
import { useEditorGroups } from '@/connect/communities/useEditorGroups';
import { findCommunity } from '@/core/community/findCommunity';
import { normalizeGroupId } from '@/core/community/normalizeGroupId';
import { NOT_A_GROUP, typedGroupId } from '@/core/community/typedGroupId';
import { newGroupDraft } from '@/core/settings/settingsForm';
import { toast } from '@/core/toast';
import { FormSheet } from '@/ui/form/FormSheet';
import { LabelledField } from '@/ui/form/LabelledField';
import { AppText } from '@/ui/kit/AppText';
import { ChipChoice } from '@/ui/kit/ChipChoice';
import { useSettingsForm } from '../form/SettingsFormProvider';

type Props = { isOpen: boolean; onClose: () => void };

/** Puts a community into the form; it is added for good by "Сохранить". */
export function AddCommunitySheet({ isOpen, onClose }: Props) {
  const { form, addGroup } = useSettingsForm();
  const [link, setLink] = useState('');
  const [name, setName] = useState('');
  // Until there is data the list is empty, and the heading and chips are left out.
  const { data: ownGroups = [] } = useEditorGroups(isOpen);
  // Leaves out what the form already holds, since choosing it would end in the refusal of a
  // duplicate. The ids are turned into strings here and for the chips, as the link field holds
  // text.
  const offered = ownGroups.filter(({ id }) => !findCommunity(form.groups, String(id)));

  function close() {
    setLink('');
    setName('');
    onClose();
  }

  async function add() {
    const id = typedGroupId(link);
    const problem = problemOf(id);
    // `problemOf` returns a text for a missing id in any case, so `!id` adds no case of its own;
    // it narrows `id` to a string for `newGroupDraft`.
    if (!id || problem) {
      toast.error(problem);
      return false;
    }
    addGroup(newGroupDraft(id, name.trim()));
    return true;
  }

  // An empty string means that there is no problem. Blank fields come first, so an empty link asks
  // for input instead of being called a wrong id.
  function problemOf(id: string | null): string {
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
          {offered.length > 0 && (
            <>
              <AppText variant="note" weight="medium" tone="sub">
                Где вы редактор или администратор
              </AppText>
              <ChipChoice
                inOneLine
                options={offered.map((group) => ({ value: String(group.id), label: group.name }))}
                chosen={typedGroupId(link)}
                onChoose={(id) => {
                  // No separate state holds the choice: `chosen` is read back from `link`, so
                  // editing the link by hand can also change which chip is marked.
                  setLink(id);
                  // Replaces a name that was typed before; the user can still edit it below.
                  setName(offered.find((group) => String(group.id) === id)?.name ?? '');
                }}
              />
            </>
          )}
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
