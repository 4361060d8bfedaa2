import { isCancel } from 'axios';
import { useEffect, useRef } from 'react';
import { hasCommunityToken } from '@/core/api/vkProxy';
import { findCommunity } from '@/core/community/communityIds';
import { isDeepEqual } from '@/core/isDeepEqual';
import type { GroupDraft } from '@/core/settings/settingsForm';
import { toast } from '@/core/toast';
import type { BotConfigV2 } from '@/records/bot/bot';
import { emptyBotConfig } from '@/records/bot/botConfig';
import { makeFrom } from '../../form/firstBase';
import { useSettingsForm } from '../../form/SettingsFormProvider';
import { type BotAlert, numericGroupId } from './botConnectionTest';
import { loadBotConfig } from './botRequests';
import { showAlerts } from './showAlerts';
import { endConnectionTest, useConnectionTest } from './useConnectionTest';

export const BOT_SCREEN_NAME_ALERT: BotAlert = {
  title: 'Нужен числовой ID сообщества',
  message:
    'Бот подключается по числовому ID, а сообщество добавлено по короткому имени. Добавьте его ещё раз по ссылке с ID, например vk.com/club123, а прежнюю запись удалите в её карточке.',
};

const BOT_NO_TOKEN_ALERT: BotAlert = {
  title: 'Нужен ключ сообщества',
  message: 'Добавьте ключ доступа группы с правом на сообщения — бот работает через него.',
};

const BOT_UNSAVED_TOKEN_ALERT: BotAlert = {
  title: 'Ключ ещё не сохранён',
  message: 'Сначала сохраните настройки — проверка идёт по сохранённому ключу.',
};

/**
 * Returns the function that switches a community's bot on or off in the settings form. Before "Сохранить" nothing
 * changes for the people who write to the community.
 */
export function useBotToggle() {
  const { settings, findGroup, updateGroup } = useSettingsForm();
  const testConnection = useConnectionTest();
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

    const obstacle = findObstacle(group, shown);
    if (obstacle)
      return typeof obstacle === 'string' ? toast.error(obstacle) : showAlerts([obstacle]);
    await switchOn(group, shown);
  };

  function findObstacle(
    { group_id, community_token, botSchemaError }: GroupDraft,
    shown: BotConfigV2 | undefined,
  ) {
    if (botSchemaError && !shown) {
      return 'Сервер вернул устаревшие настройки. Откройте бота и загрузите настройки перед изменением.';
    }
    if (!hasCommunityToken(settings, group_id)) {
      return community_token.trim() ? BOT_UNSAVED_TOKEN_ALERT : BOT_NO_TOKEN_ALERT;
    }
    return numericGroupId(group_id) === null ? BOT_SCREEN_NAME_ALERT : undefined;
  }

  async function switchOn(
    { group_id, bot: before, botSchemaError }: GroupDraft,
    shown: BotConfigV2 | undefined,
  ) {
    const written = before ?? makeFrom(shown ?? emptyBotConfig());
    updateGroup(group_id, { bot_enabled: true, bot: written, botSchemaError: undefined });
    await testConnection(group_id, ({ bot }) => {
      const isUntouched = !before && isDeepEqual({ ...bot, rev: 0 }, { ...written, rev: 0 });
      return { bot_enabled: false, ...(isUntouched && { bot: null, botSchemaError }) };
    });
  }

  async function switchOff({ group_id, bot }: GroupDraft, shown: BotConfigV2 | undefined) {
    if (bot || shown) {
      endConnectionTest(group_id);
      const saved = findCommunity(settings?.groups, group_id);
      // The switch alone has made the empty bot. Saved, it would take the place of the one that the service offers.
      const isUndone = !saved?.bot && !saved?.bot_enabled && isDeepEqual(bot, emptyBotConfig());
      updateGroup(group_id, ({ bot }) => (isUndone ? offWith(null) : offWith(bot, shown)));
      return;
    }
    // The bot has run with the account's texts: switched on again without them it would be empty.
    if (loads.current.has(group_id)) return;
    const load = new AbortController();
    loads.current.set(group_id, load);
    try {
      const offered = await loadBotConfig(group_id, load.signal);
      if (!load.signal.aborted) updateGroup(group_id, ({ bot }) => offWith(bot, offered));
    } catch (error) {
      if (!isCancel(error) && !load.signal.aborted) {
        toast.error('Не удалось загрузить настройки бота. Повторите выключение после загрузки.');
      }
    } finally {
      loads.current.delete(group_id);
    }
  }
}

const offWith = (bot: BotConfigV2 | null, offered?: BotConfigV2): Partial<GroupDraft> => ({
  bot_enabled: false,
  bot: bot ?? (offered ? makeFrom(offered) : null),
  botSchemaError: undefined,
});
