import { isAxiosError } from 'axios';
import { createContext, type ReactNode, use, useEffect, useState } from 'react';
import { setNotifyErrorsEnabled } from '@/core/cache/sessionCache';
import { findCommunity } from '@/core/community/communityIds';
import { quoteName } from '@/core/community/communityNames';
import { isForUsers } from '@/core/errors/errorTexts';
import { useSettings } from '@/core/settings/settings';
import {
  buildSettingsPayload,
  formFromServer,
  type GroupBody,
  type GroupDraft,
  groupDraftFromServer,
  newGroupDraft,
  type SettingsBody,
  type SettingsForm,
} from '@/core/settings/settingsForm';
import { useSaveSettings } from '@/core/settings/useSaveSettings';
import { tellRestoredElsewhere } from '@/drafts/tellRestored';
import { useRecordForm } from '@/drafts/useRecordForm';
import { BotConfigV2Schema } from '@/records/bot/bot';
import { botIssuePath, humanizeBotIssue } from '@/records/bot/botIssues';
import { communityName } from '@/records/settings/communityName';
import type { Settings } from '@/records/settings/settings';
import type { SaveRecord } from '@/ui/form/createRecordForm';
import { useQueryProblem } from '@/ui/list/useQueryProblem';
import { type SettingsBotIssue, settingsBotValidationIssue } from '../bots/data/botErrors';
import { MAX_BUTTONS } from '../tools/customButtons';
import { explainSettingsError } from './explainSettingsError';
import {
  getFieldLabel,
  getGroupFieldLabel,
  nameReadableSettings,
  nameSettings,
} from './fieldLabels';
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

/** A bot that the service would refuse, or has refused, and with it the whole save. */
class BotIssueError extends Error {
  constructor(
    readonly issue: SettingsBotIssue,
    groups: readonly GroupBody[],
    cause?: unknown,
  ) {
    const group = findCommunity(groups, issue.groupId);
    super(`Бот · ${group ? communityName(group) : issue.groupId}: ${issue.message}`, { cause });
  }
}

/**
 * Throws when the user has made a bot that can't be saved. A bot that goes back as it came isn't checked: it may follow
 * newer rules, and must not keep all other settings from being saved.
 */
function checkChangedBots({ groups = [] }: SettingsBody, stored: Settings): void {
  const changed = groups.filter(
    ({ group_id, bot }) => bot !== findCommunity(stored.groups, group_id)?.bot,
  );
  const issue = findBotConfigIssue(changed);
  if (issue) throw new BotIssueError(issue, groups);
}

function findBotConfigIssue(groups: readonly GroupBody[]): SettingsBotIssue | null {
  for (const { group_id, bot } of groups) {
    const { error } = bot ? BotConfigV2Schema.safeParse(bot) : {};
    if (!error) continue;
    const { path = [], message = 'Проверьте настройки' } = error.issues[0] ?? {};
    return {
      groupId: group_id,
      field: botIssuePath(path.join('.'), bot),
      message: humanizeBotIssue(message),
    };
  }
  return null;
}

/** The error of a refused save that names the bot's field; undefined when no bot was the reason. */
function explainBotError(
  error: unknown,
  { groups = [] }: SettingsBody = {},
): BotIssueError | undefined {
  if (error instanceof BotIssueError) return error;
  const issue = settingsBotValidationIssue(error, groups);
  return issue ? new BotIssueError(issue, groups, error) : undefined;
}

/**
 * Adds the field's name to a validation error (422). All pages are saved in one request, so the field may
 * be on a page that isn't open.
 */
function explainValidationError(error: unknown, body: SettingsBody | undefined): unknown {
  const detail = isAxiosError(error) ? error.response?.data?.detail : undefined;
  const { loc, msg } = (Array.isArray(detail) && detail[0]) || {};
  const fieldName = Array.isArray(loc) && nameField(loc.slice(1), body);
  return fieldName
    ? new Error(
        `Не сохранено из-за поля ${quoteName(fieldName)}${isForUsers(msg) ? `: ${msg}` : ''}`,
        { cause: error },
      )
    : error;
}

function nameField([field, index, groupField]: unknown[], body: SettingsBody | undefined) {
  if (field !== 'groups') return getFieldLabel(String(field));
  const group = body?.groups?.[Number(index)];
  const name = getGroupFieldLabel(String(groupField));
  return group && `${group.display_name}${name ? ` → ${name}` : ''}`;
}
