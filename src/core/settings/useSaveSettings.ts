import { useMutation, useQueryClient } from '@tanstack/react-query';
import { isOutcomeUnknown } from '../api/writeOutcome';
import { getChangedFields } from '../getChangedFields';
import { changeSettings } from './saveSettings';
import { changesAi, type SettingsChange } from './sendSettings';
import { type ShownSettings, showPendingSave } from './settings';
import type { SettingsBody } from './settingsForm';
import { SETTINGS_KEY } from './storedSettings';

/**
 * Saves the settings with an optimistic update. It takes the fields to change, or a function that returns them
 * for the settings as stored by then.
 */
export function useSaveSettings() {
  const queryClient = useQueryClient();
  const shown = () => queryClient.getQueryData<ShownSettings>(SETTINGS_KEY);

  /**
   * Returns the rollback. Communities and the AI provider are not updated optimistically, because what the screens
   * load for them depends on what the service has saved.
   */
  async function showOptimistically(change: SettingsChange) {
    await queryClient.cancelQueries({ queryKey: SETTINGS_KEY });
    const before = shown();
    const updatedAt = queryClient.getQueryState(SETTINGS_KEY)?.dataUpdatedAt;
    const body = before && change(before);
    if (!body || changesAi(body, before)) return () => {};
    const { groups: _, ...fields } = getChangedFields<SettingsBody>(body, before);
    showPendingSave(change, fields);
    const optimistic = queryClient.setQueryData<ShownSettings>(SETTINGS_KEY, {
      ...before,
      ...fields,
      isUnconfirmed: true,
    });
    return () => {
      // As old as it was: the phone's copy must not pass for the service's settings.
      if (shown() === optimistic) queryClient.setQueryData(SETTINGS_KEY, before, { updatedAt });
    };
  }

  return useMutation({
    mutationFn: async (body: SettingsBody | SettingsChange) => {
      const before = shown();
      const change: SettingsChange =
        typeof body === 'function'
          ? body
          : () => getChangedFields<SettingsBody>(body, before ?? {});
      const rollBack = await showOptimistically(change);
      try {
        return await changeSettings(change);
      } catch (error) {
        if (!isOutcomeUnknown(error)) rollBack();
        throw error;
      }
    },
    meta: { silent: true, callerTellsError: true },
  });
}
