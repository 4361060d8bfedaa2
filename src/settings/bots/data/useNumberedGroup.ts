import { useQueryClient } from '@tanstack/react-query';
import { useRef } from 'react';
import { storeByNumber } from '@/communities/storeByNumber';
import { tellError } from '@/core/errors/tellError';
import type { GroupDraft } from '@/core/settings/settingsForm';
import { toast } from '@/core/toast';
import { getCommunityOwnerId } from '@/vk/community';
import { useAdminVkApi } from '@/vk/useAdminVkApi';
import { useSettingsForm } from '../../form/SettingsFormProvider';
import type { BotAlert } from './botConnectionTest';
import { showAlerts } from './showAlerts';

const BOT_NO_NUMBER_ALERT: BotAlert = {
  title: 'Нужен числовой ID сообщества',
  message:
    'Бот подключается по числовому ID, а узнать его у ВКонтакте сейчас не получилось. Попробуйте ещё раз чуть позже.',
};

/**
 * The service connects a bot only to a community that is stored by its number. Returns the function that stores one by
 * its number whose short name is stored, and resolves with it; with nothing when that failed, which the user is told.
 */
export function useNumberedGroup() {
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
