import { isCancel } from 'axios';
import { useEffect, useEffectEvent } from 'react';
import { useStore } from 'zustand';
import { createStore } from 'zustand/vanilla';
import { createVkProxyApi } from '@/core/api/vkProxy';
import { quoteName } from '@/core/community/communityNames';
import { logFailure } from '@/core/errors/localLog';
import { accountStorageKey, captureAccountSession } from '@/core/session/accountSession';
import type { GroupDraft } from '@/core/settings/settingsForm';
import { toast } from '@/core/toast';
import { deleteDeviceItem, getDeviceItem, setDeviceItem } from '@/platform/store/deviceStore';
import { withCommunity } from '@/post/group/withCommunity';
import { communityName } from '@/records/settings/communityName';
import { useSettingsForm } from '../../form/SettingsFormProvider';
import { numericGroupId, runBotConnectionTest } from './botConnectionTest';
import { showAlerts } from './showAlerts';

/** The connection test of each community, by its id: only the result of the newest one counts. */
const runningTests = createStore<Record<string, object | undefined>>(() => ({}));

export const useIsBotTested = (groupId: string) =>
  useStore(runningTests, (tests) => tests[groupId] !== undefined);

/** Stored while a test runs, so that one which the end of the app has cut off runs again. */
const getMark = (groupId: string) => accountStorageKey(`@bot_test_${groupId}`);

const warn = (error: Error) => logFailure('Bot connection test not noted:', error);

/** The community needs no test any more. The result of one that still runs is ignored. */
export function endConnectionTest(groupId: string) {
  runningTests.setState({ [groupId]: undefined });
  deleteDeviceItem(getMark(groupId)).catch(warn);
}

type Undo = (group: GroupDraft) => Partial<GroupDraft>;

/** Returns the function that tests a bot which was switched on; `undo` switches it off when VK has refused its key. */
export function useConnectionTest() {
  const { settings, findGroup, updateGroup } = useSettingsForm();
  return async function testConnection(groupId: string, undo: Undo) {
    const test = {};
    runningTests.setState({ [groupId]: test });
    setDeviceItem(getMark(groupId), '1').catch(warn);
    const isNewest = () => runningTests.getState()[groupId] === test;
    toast.info('Проверяем подключение бота…');
    try {
      const { alerts, revert } = await runBotConnectionTest(
        createVkProxyApi('community', groupId),
        numericGroupId(groupId) as number,
        {
          lacksOrdToken: settings?.ord_enabled === true && !settings.ord_api_token,
          session: captureAccountSession(),
        },
      );
      if (!isNewest()) return;
      endConnectionTest(groupId);
      const group = findGroup(groupId);
      // Discarded meanwhile with the other edits.
      if (!group?.bot_enabled) return;
      // By now the user can be anywhere.
      const name = settings && settings.groups.length > 1 ? communityName(group) : undefined;
      if (revert) updateGroup(groupId, undo);
      if (alerts.length === 0)
        toast.success(`Бот подключён к сообществу${name ? ` ${quoteName(name)}` : ''}`);
      await showAlerts(
        alerts.map((alert) => ({ ...alert, message: withCommunity(alert.message, name) })),
      );
    } catch (error) {
      if (isNewest()) runningTests.setState({ [groupId]: undefined });
      if (!isCancel(error)) {
        logFailure('Settings: bot connection test failed:', error);
      }
    }
  };
}

/** Runs the tests again that the end of the app has cut off, once the unsaved switches are back in the form. */
export function useInterruptedTests() {
  const { form } = useSettingsForm();
  const testConnection = useConnectionTest();
  const running = form.groups.filter(({ bot_enabled }) => bot_enabled);
  const ids = running.map(({ group_id }) => group_id).join();
  const resume = useEffectEvent(async (groupId: string) => {
    const mark = await getDeviceItem(getMark(groupId)).catch(warn);
    if (!mark || runningTests.getState()[groupId]) return;
    await testConnection(groupId, () => ({ bot_enabled: false }));
  });
  useEffect(() => {
    for (const id of ids.split(',').filter(Boolean)) void resume(id);
  }, [ids]);
}
