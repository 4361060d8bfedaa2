import { useQueryClient } from '@tanstack/react-query';
import { isCancel } from 'axios';
import { useRef } from 'react';
import { storeByNumber } from '@/communities/storeByNumber';
import { hasCommunityToken } from '@/core/api/vkProxy';
import { findCommunity } from '@/core/community/communityIds';
import { tellError } from '@/core/errors/tellError';
import { isDeepEqual } from '@/core/isDeepEqual';
import type { GroupDraft } from '@/core/settings/settingsForm';
import { toast } from '@/core/toast';
import type { BotConfigV2 } from '@/records/bot/bot';
import { emptyBotConfig } from '@/records/bot/botConfig';
import { useMounted } from '@/ui/useMounted';
import { getCommunityOwnerId } from '@/vk/community';
import { useAdminVkApi } from '@/vk/useAdminVkApi';
import { makeFrom } from '../../form/firstBase';
import { useSettingsForm } from '../../form/SettingsFormProvider';
import { type BotAlert, numericGroupId } from './botConnectionTest';
import { loadBotConfig } from './botRequests';
import { showAlerts } from './showAlerts';
import { endConnectionTest, useConnectionTest } from './useConnectionTest';

const BOT_NO_TOKEN_ALERT: BotAlert = {
  title: 'Нужен ключ сообщества',
  message: 'Добавьте ключ доступа группы с правом на сообщения — бот работает через него.',
};

const BOT_UNSAVED_TOKEN_ALERT: BotAlert = {
  title: 'Ключ ещё не сохранён',
  message: 'Сначала сохраните настройки — проверка идёт по сохранённому ключу.',
};

const BOT_NO_NUMBER_ALERT: BotAlert = {
  title: 'Нужен числовой ID сообщества',
  message:
    'Бот подключается по числовому ID, а узнать его у ВКонтакте сейчас не получилось. Попробуйте ещё раз чуть позже.',
};

const UNSAVED_TEXT = 'Бот выключен, но настройки ещё не сохранены';

/**
 * Returns the function that switches a community's bot on or off in the settings form. Before "Сохранить" nothing
 * changes for the people who write to the community.
 */
export function useBotToggle() {
  const { settings, findGroup, updateGroup, save } = useSettingsForm();
  const testConnection = useConnectionTest();
  const storeWithNumber = useNumberedGroup();
  const loading = useRef(new Set<string>());
  const isMounted = useMounted();

  /** `shown` is the bot that the screen shows of a community without one of its own. */
  return async function toggle(groupId: string, isOn: boolean, shown?: BotConfigV2) {
    const group = findGroup(groupId);
    if (!group || group.bot_enabled === isOn) return;
    if (!isOn) return switchOff(group, shown);

    const obstacle = findObstacle(group, shown);
    if (obstacle)
      return typeof obstacle === 'string' ? toast.error(obstacle) : showAlerts([obstacle]);
    const isNumbered = numericGroupId(group.group_id) !== null;
    const stored = isNumbered ? group : await storeWithNumber(group.group_id);
    if (stored) await switchOn(stored, shown);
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
    return undefined;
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
    if (loading.current.has(group_id)) return;
    loading.current.add(group_id);
    try {
      const offered = await loadBotConfig(group_id);
      updateGroup(group_id, ({ bot }) => offWith(bot, offered));
      // The question about unsaved changes came too early.
      if (!isMounted.current) toast.info(UNSAVED_TEXT, { label: 'Сохранить', onPress: save });
    } catch (error) {
      if (!isCancel(error)) {
        toast.error('Не удалось загрузить настройки бота. Повторите выключение после загрузки.');
      }
    } finally {
      loading.current.delete(group_id);
    }
  }
}

/**
 * The service connects a bot only to a community that is stored by its number. Returns the function that finds and
 * stores the number of one with a short name. It resolves with the community, or with nothing: it tells of a failure
 * by itself.
 */
function useNumberedGroup() {
  const { findGroup } = useSettingsForm();
  const client = useQueryClient();
  const vk = useAdminVkApi();
  const isRunning = useRef(false);
  return async function storeWithNumber(shortName: string): Promise<GroupDraft | undefined> {
    if (isRunning.current) return undefined;
    isRunning.current = true;
    toast.info('Секунду…');
    try {
      const owner = vk && (await getCommunityOwnerId(client, vk, shortName).catch(() => undefined));
      if (!owner) {
        await showAlerts([BOT_NO_NUMBER_ALERT]);
        return undefined;
      }
      const number = owner.slice(1);
      await storeByNumber(client, shortName, number);
      const stored = findGroup(number);
      return stored && { ...stored, group_id: number };
    } catch (error) {
      tellError(error, 'Бот не включён');
      return undefined;
    } finally {
      isRunning.current = false;
    }
  };
}

const offWith = (bot: BotConfigV2 | null, offered?: BotConfigV2): Partial<GroupDraft> => ({
  bot_enabled: false,
  bot: bot ?? (offered ? makeFrom(offered) : null),
  botSchemaError: undefined,
});
