import { createContext, type ReactNode, use, useEffect, useState } from 'react';
import { setNotifyErrorsEnabled } from '@/core/cache/sessionCache';
import { findCommunity } from '@/core/community/communityIds';
import { useSettings } from '@/core/settings/settings';
import {
  buildSettingsPayload,
  formFromServer,
  type GroupDraft,
  groupDraftFromServer,
  newGroupDraft,
  type SettingsBody,
  type SettingsForm,
} from '@/core/settings/settingsForm';
import { useSaveSettings } from '@/core/settings/useSaveSettings';
import { tellRestoredElsewhere } from '@/drafts/tellRestored';
import { useRecordForm } from '@/drafts/useRecordForm';
import type { SaveRecord } from '@/ui/form/createRecordForm';
import { useQueryProblem } from '@/ui/list/useQueryProblem';
import type { SettingsBotIssue } from '../bots/data/botErrors';
import { MAX_BUTTONS } from '../tools/customButtons';
import { BotIssueError, checkChangedBots, explainBotError } from './checkChangedBots';
import { explainSettingsError } from './explainSettingsError';
import { explainValidationError } from './explainValidationError';
import { nameReadableSettings, nameSettings } from './fieldLabels';
import { mergeSettings } from './mergeSettings';
import { settingsEditsFormat, tellOfLostEdits } from './settingsEdits';

/** The one editable copy of the account's settings, which all pages of the settings tab share. */
function useSettingsFormState() {
  const query = useSettings();
  const { data: settings, dataUpdatedAt, isLoading } = query;
  const { problem, retry } = useQueryProblem(query);
  const [botIssue, setBotIssue] = useState<SettingsBotIssue>();
  const save = useSettingsSave(setBotIssue);
  const ready = settings !== undefined;
  const form = useRecordForm(
    formFromServer(settings),
    {
      save,
      merge: mergeSettings,
      nameChanges: nameReadableSettings,
      savedText: 'Настройки сохранены',
      errorText: explainSettingsError,
      name: 'Настройки',
      isUnconfirmed: settings?.isUnconfirmed,
      draft: {
        kind: 'settings',
        isReady: ready,
        onRestored(now, stored) {
          const names = nameSettings(now.value, now.bases[0]);
          if (names.length > 0) tellRestoredElsewhere(names);
          tellOfLostEdits(now, stored);
        },
        format: settingsEditsFormat,
      },
    },
    dataUpdatedAt,
  );
  useEffect(() => form.store.subscribe(tellOfLostEdits), [form.store]);
  // As the switch shows it, also when it can't be saved.
  const { notifyErrors } = form.value;
  useEffect(() => {
    if (ready) setNotifyErrorsEnabled(notifyErrors);
  }, [ready, notifyErrors]);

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
    /** Why the settings can't be loaded. */
    problem,
    reload: retry,
    /** What was wrong with a bot at the last save. */
    botIssue,
    isChanged: form.isChanged,
    isSaving: form.isSaving,
    saving: form.saving,
    setFields,
    setField: <Key extends keyof SettingsForm>(key: Key, value: SettingsForm[Key]) =>
      setFields({ [key]: value } as Pick<SettingsForm, Key>),
    /**
     * Changes some fields and saves them at once, as a switch does. All other edits wait for "Сохранить". Only
     * with `savedText` is success announced.
     */
    setAndSave(change: Parameters<typeof setFields>[0], savedText?: string) {
      const changes = typeof change === 'function' ? change(form.store.getState().value) : change;
      setFields(changes);
      // The service would refuse them all.
      if (changes.aiCustomButtons && changes.aiCustomButtons.length > MAX_BUTTONS) return;
      const fields = Object.keys(changes) as (keyof SettingsForm)[];
      void form.save({ fields, savedText, isQuiet: !savedText });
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
    /** The community as it is by now, for code that has waited for something. */
    findGroup: (groupId: string) => findCommunity(form.store.getState().value.groups, groupId),
    /**
     * One that was only removed here comes back with its key, bot and options; one that another device has removed with
     * what the user had `edited` in it.
     */
    addGroup(groupId: string, display_name: string, edited?: GroupDraft) {
      const saved = findCommunity(settings?.groups, groupId);
      const group = saved
        ? groupDraftFromServer(saved)
        : { ...(edited ?? newGroupDraft(groupId)), group_id: groupId };
      groupsWith((groups) => [...groups, { ...group, display_name }]);
    },
    removeGroup: (groupId: string) =>
      groupsWith((groups) => {
        const removed = findCommunity(groups, groupId);
        return groups.filter((group) => group !== removed);
      }),
    save: () => void form.save(),
    resetToSaved: form.discard,
  };
}

/** Merges the form into the settings as stored at that moment, so that a save never undoes another device's. */
function useSettingsSave(
  onBotIssue: (issue: SettingsBotIssue | undefined) => void,
): SaveRecord<SettingsForm> {
  const { mutateAsync } = useSaveSettings();
  return async (_value, onto) => {
    let body: SettingsBody | undefined;
    onBotIssue(undefined);
    try {
      const saved = await mutateAsync((stored) => {
        body = buildSettingsPayload(onto(formFromServer(stored)), stored);
        checkChangedBots(body, stored);
        return body;
      });
      return formFromServer(saved);
    } catch (error) {
      const explained = explainBotError(error, body) ?? explainValidationError(error, body);
      if (explained instanceof BotIssueError) onBotIssue(explained.issue);
      throw explained;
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
