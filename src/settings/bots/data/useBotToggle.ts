import { isCancel } from 'axios';
import { useEffect, useRef } from 'react';
import { Linking } from 'react-native';
import { useStore } from 'zustand';
import { createStore } from 'zustand/vanilla';
import { createVkProxyApi, hasCommunityToken } from '@/core/api/vkProxy';
import { normalizeGroupId } from '@/core/community/communityIds';
import { isDeepEqual } from '@/core/isDeepEqual';
import { captureAccountSession } from '@/core/session/accountSession';
import type { GroupDraft } from '@/core/settings/settingsForm';
import { toast } from '@/core/toast';
import { showAlert } from '@/platform/dialogs/alert';
import type { BotConfigV2 } from '@/records/bot/bot';
import { emptyBotConfig } from '@/records/bot/botConfig';
import { useSettingsForm } from '../../form/SettingsFormProvider';
import { type BotAlert, runBotConnectionTest } from './botConnectionTest';
import { loadBotConfig } from './botRequests';

export const SCREEN_NAME_ALERT: BotAlert = {
  title: 'Нужен числовой ID сообщества',
  message:
    'Бот подключается по числовому ID, а сообщество добавлено по короткому имени. Добавьте его ещё раз по ссылке с ID, например vk.com/club123, а прежнюю запись удалите в её карточке.',
};

const NO_KEY_ALERT: BotAlert = {
  title: 'Нужен ключ сообщества',
  message: 'Добавьте ключ доступа группы с правом на сообщения — бот работает через него.',
};

const UNSAVED_KEY_ALERT: BotAlert = {
  title: 'Ключ ещё не сохранён',
  message: 'Сначала сохраните настройки — проверка идёт по сохранённому ключу.',
};

/** The community's number, as VK's methods take it; null for a screen name. */
export function numericGroupId(groupId: string | null | undefined): number | null {
  const id = normalizeGroupId(groupId ?? '');
  return /^-?\d+$/.test(id) ? Math.abs(Number(id)) : null;
}

/** The connection test of each community, by its id: only the result of the newest one counts. */
const runningTests = createStore<Record<string, object | undefined>>(() => ({}));

const setTest = (groupId: string, test: object | undefined) =>
  runningTests.setState({ [groupId]: test });

export const useIsBotTested = (groupId: string) =>
  useStore(runningTests, (tests) => tests[groupId] !== undefined);

/**
 * Returns the function that switches a community's bot on or off in the settings form. Before "Сохранить" nothing
 * changes for the people who write to the community.
 */
export function useBotToggle() {
  const { settings, findGroup, updateGroup } = useSettingsForm();
  const loads = useRef(new Map<string, AbortController>());
  useEffect(() => {
    const pending = loads.current;
    return () => {
      for (const load of pending.values()) load.abort();
    };
  }, []);

  /** `shown` is the bot that the screen shows of a community without one of its own. */
  return async function toggle(groupId: string, isOn: boolean, shown?: BotConfigV2) {
    const group = findGroup(groupId);
    if (!group || group.bot_enabled === isOn) return;
    if (!isOn) return switchOff(group, shown);

    const obstacle = findObstacle(group);
    if (obstacle)
      return typeof obstacle === 'string' ? toast.error(obstacle) : showAlerts([obstacle]);
    await switchOn(group, shown);
  };

  function findObstacle({ group_id, community_token, botSchemaError }: GroupDraft) {
    if (botSchemaError) {
      return 'Сервер вернул устаревшие настройки. Откройте бота и загрузите настройки перед изменением.';
    }
    if (!hasCommunityToken(settings, group_id)) {
      return community_token.trim() ? UNSAVED_KEY_ALERT : NO_KEY_ALERT;
    }
    return numericGroupId(group_id) === null ? SCREEN_NAME_ALERT : undefined;
  }

  async function switchOn({ group_id, bot: before }: GroupDraft, shown: BotConfigV2 | undefined) {
    const test = {};
    setTest(group_id, test);
    const isNewest = () => runningTests.getState()[group_id] === test;
    const session = captureAccountSession();
    const written = before ?? shown ?? emptyBotConfig();
    updateGroup(group_id, { bot_enabled: true, bot: written });
    toast.info('Проверяем подключение бота…');
    try {
      const { alerts, revert } = await runBotConnectionTest(
        createVkProxyApi('community', group_id),
        numericGroupId(group_id) as number,
        { hasOrdToken: Boolean(settings?.ord_api_token), session },
      );
      // Switched off meanwhile, or discarded with the other edits.
      if (!isNewest() || !findGroup(group_id)?.bot_enabled) return;
      setTest(group_id, undefined);
      if (revert) {
        updateGroup(group_id, ({ bot }) => {
          const isUntouched = !before && isDeepEqual({ ...bot, rev: 0 }, { ...written, rev: 0 });
          return { bot_enabled: false, bot: isUntouched ? null : bot };
        });
      }
      if (alerts.length === 0) toast.success('Бот подключён к сообществу');
      await showAlerts(alerts);
    } catch (error) {
      if (!isCancel(error)) {
        console.warn('Settings: bot connection test failed:', (error as Error).message);
      }
    } finally {
      if (isNewest()) setTest(group_id, undefined);
    }
  }

  async function switchOff({ group_id, bot }: GroupDraft, shown: BotConfigV2 | undefined) {
    if (bot || shown) {
      setTest(group_id, undefined);
      updateGroup(group_id, ({ bot }) => offWith(bot ?? shown));
      return;
    }
    // The bot has run with the account's texts: switched on again without them it would be empty.
    if (loads.current.has(group_id)) return;
    const load = new AbortController();
    loads.current.set(group_id, load);
    try {
      const offered = await loadBotConfig(group_id, load.signal);
      if (!load.signal.aborted) updateGroup(group_id, ({ bot }) => offWith(bot ?? offered));
    } catch (error) {
      if (!isCancel(error) && !load.signal.aborted) {
        toast.error('Не удалось загрузить настройки бота. Повторите выключение после загрузки.');
      }
    } finally {
      loads.current.delete(group_id);
    }
  }
}

const offWith = (bot: BotConfigV2 | null | undefined): Partial<GroupDraft> => ({
  bot_enabled: false,
  bot: bot ?? null,
  botSchemaError: undefined,
});

/** Shows the alerts one after another. */
async function showAlerts(alerts: readonly BotAlert[]) {
  for (const { title, message, action } of alerts) {
    await new Promise<void>((resolve) => {
      const open = (url: string) =>
        Linking.openURL(url).catch(() => console.warn('Settings: open community failed'));
      showAlert(
        title,
        message,
        [
          ...(action
            ? [
                {
                  text: action.label,
                  onPress: () => {
                    void open(action.url);
                    resolve();
                  },
                },
              ]
            : []),
          { text: 'ОК', onPress: resolve },
        ],
        { onDismiss: resolve },
      );
    });
  }
}
