import { createContext, type ReactNode, use, useEffect } from 'react';
import { setNotifyErrorsEnabled } from '@/core/cache/sessionCache';
import { findCommunity } from '@/core/community/communityIds';
import { useSettings } from '@/core/settings/settings';
import {
  buildSettingsPayload,
  formFromServer,
  type GroupDraft,
  type SettingsBody,
  type SettingsForm,
} from '@/core/settings/settingsForm';
import { useSaveSettings } from '@/core/settings/useSaveSettings';
import { usePersistedRecordEdits } from '@/drafts/usePersistedRecordEdits';
import type { SaveRecord } from '@/ui/form/createRecordForm';
import { useRecordForm } from '@/ui/form/useRecordForm';
import { explainValidationError } from './explainValidationError';
import { mergeSettings } from './mergeSettings';
import { createSettingsEditsStorage, tellOfLostEdits, withoutUnfinished } from './settingsEdits';

/** The one editable copy of the account's settings, which all pages of the settings tab share. */
function useSettingsFormState() {
  const { data: settings, dataUpdatedAt, isLoading, error, refetch } = useSettings();
  const save = useSettingsSave();
  const form = useRecordForm(
    formFromServer(settings),
    {
      save,
      merge: mergeSettings,
      withoutUnfinished,
      savedText: 'Настройки сохранены',
    },
    dataUpdatedAt,
  );
  const ready = settings !== undefined;
  usePersistedRecordEdits(form, createSettingsEditsStorage, {
    isReady: ready,
    onRestored: tellOfLostEdits,
  });
  useEffect(() => form.store.subscribe(tellOfLostEdits), [form.store]);

  const { notifyErrors } = form.value;
  useEffect(() => setNotifyErrorsEnabled(notifyErrors), [notifyErrors]);

  const setFields = form.change;
  const groupsWith = (change: (groups: GroupDraft[]) => GroupDraft[]) =>
    form.change(({ groups }) => ({ groups: change(groups) }));

  return {
    form: form.value,
    /** The record as stored, with the fields that no form edits. */
    settings,
    /** False until the settings are loaded: there is nothing to show or to change. */
    ready,
    isLoading,
    error,
    reload: () => void refetch(),
    isChanged: form.isChanged,
    isSaving: form.isSaving,
    saving: form.saving,
    setFields,
    setField: <Key extends keyof SettingsForm>(key: Key, value: SettingsForm[Key]) =>
      setFields({ [key]: value } as Pick<SettingsForm, Key>),
    /**
     * Changes and saves at once, as a switch does. Other unsaved edits are saved along, except what
     * `withoutUnfinished` holds back. Only with `savedText` is success announced.
     */
    setAndSave(change: Parameters<typeof setFields>[0], savedText?: string) {
      setFields(change);
      void form.save({ isPartial: true, savedText, isQuiet: !savedText });
    },
    /**
     * Finds the community by its id, since a reload may have changed the order of the list. `change` may be a
     * function of the community as it is by then, for a change that depends on its present value.
     */
    updateGroup: (
      groupId: string,
      change: Partial<GroupDraft> | ((group: GroupDraft) => Partial<GroupDraft>),
    ) =>
      groupsWith((groups) => {
        const changed = findCommunity(groups, groupId);
        if (!changed) return groups;
        const fields = typeof change === 'function' ? change(changed) : change;
        return groups.map((group) => (group === changed ? { ...group, ...fields } : group));
      }),
    addGroup: (group: GroupDraft) => groupsWith((groups) => [...groups, group]),
    removeGroup: (groupId: string) =>
      groupsWith((groups) => groups.filter((group) => !findCommunity([group], groupId))),
    save: () => void form.save(),
    resetToSaved: form.reset,
  };
}

/** Merges the form into the settings as stored at that moment, so that a save never undoes another device's. */
function useSettingsSave(): SaveRecord<SettingsForm> {
  const { mutateAsync } = useSaveSettings();
  return async (_value, onto) => {
    let body: SettingsBody | undefined;
    try {
      const saved = await mutateAsync((stored) => {
        body = buildSettingsPayload(onto(formFromServer(stored)), stored);
        return body;
      });
      return formFromServer(saved);
    } catch (error) {
      throw explainValidationError(error, body);
    }
  };
}

const SettingsFormContext = createContext<ReturnType<typeof useSettingsFormState> | null>(null);

export function SettingsFormProvider({ children }: { children: ReactNode }) {
  return <SettingsFormContext value={useSettingsFormState()}>{children}</SettingsFormContext>;
}

export function useSettingsForm() {
  const form = use(SettingsFormContext);
  if (!form) throw new Error('useSettingsForm вне SettingsFormProvider');
  return form;
}
