import { useMutation, useQueryClient } from '@tanstack/react-query';
import type { Settings } from '@/records/settings/settings';
import { changesOf } from '../changesOf';
import { changeSettings, changesAi, type SettingsChange } from './saveSettings';
import { SETTINGS_KEY } from './settings';
import type { SettingsBody } from './settingsForm';

/**
 * Saves the settings and shows them so at once. It takes the record with some fields changed, or a
 * function that makes the changed fields from what is stored by then.
 */
export function useSaveSettings() {
  const queryClient = useQueryClient();
  const shown = () => queryClient.getQueryData<Settings>(SETTINGS_KEY);

  /** Gives what takes it back. What the AI answers and which communities there are, only the service can tell. */
  async function showAhead(change: SettingsChange) {
    await queryClient.cancelQueries({ queryKey: SETTINGS_KEY });
    const before = shown();
    const body = before && change(before);
    if (!body || changesAi(body, before)) return () => {};
    const ahead = { ...before, ...body, groups: before.groups };
    const early = queryClient.setQueryData<Settings>(SETTINGS_KEY, ahead);
    return () => {
      if (shown() === early) queryClient.setQueryData(SETTINGS_KEY, before);
    };
  }

  return useMutation({
    mutationFn: async (body: SettingsBody | SettingsChange) => {
      const before = shown();
      const change: SettingsChange =
        typeof body === 'function' ? body : () => changesOf<SettingsBody>(body, before ?? {});
      const takeBack = await showAhead(change);
      try {
        return await changeSettings(change);
      } catch (error) {
        takeBack();
        throw error;
      }
    },
    // The screen that saves says why it failed.
    meta: { silent: true },
  });
}
