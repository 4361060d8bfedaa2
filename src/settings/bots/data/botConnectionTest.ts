import type { AxiosRequestConfig } from 'axios';
import { VkApiError } from '@/core/api/VkApiError';
import type { VkProxyClient } from '@/core/api/vkProxy';
import { normalizeGroupId } from '@/core/community/communityIds';
import { extractErrorMessage, humanizeVkError } from '@/core/errors/errorTexts';
import { type AccountSession, assertAccountSession } from '@/core/session/accountSession';
import { getAuthorUrl } from '@/vk/authors';

export type BotAlert = {
  title: string;
  message: string;
  action?: { label: string; url: string };
};

const BOT_LONG_POLL_ALERT: BotAlert = {
  title: 'Long Poll не настроился автоматически',
  message:
    'Включите Long Poll API в управлении сообществом (веб-версия VK): события message_new и message_reply.',
};

const ORD_ALERT: BotAlert = {
  title: 'Не настроен ОРД',
  message: 'Бот не будет обещать маркировку рекламы. Ключ Яндекс ОРД можно добавить в настройках.',
};

const NEW_KEY_HINT =
  'Или создайте ключ сообщества с правами «сообщения сообщества» и «управление сообществом», вставьте его, сохраните и включите тумблер заново — тогда Razude сделает это сама.';

/** The community's number, as VK's methods take it; null for a screen name. */
export function numericGroupId(groupId: string | null | undefined): number | null {
  const id = normalizeGroupId(groupId ?? '');
  return /^-?\d+$/.test(id) ? Math.abs(Number(id)) : null;
}

const botCapabilitiesAlert = (groupId: number, isLongPollRefused: boolean): BotAlert => ({
  ...(isLongPollRefused
    ? {
        title: 'Настройте бота в VK',
        message: `У ключа сообщества нет права «управление сообществом», поэтому Razude не смогла включить «Возможности ботов» и Long Poll API. В управлении сообществом: Сообщения → Настройки для бота → «Возможности ботов»; Работа с API → Long Poll API, события «входящее» и «исходящее сообщение». ${NEW_KEY_HINT}`,
      }
    : {
        title: 'Не удалось включить «Возможности ботов»',
        message: `Razude не смогла включить их сама: у ключа сообщества нет права «управление сообществом». Без них бот не покажет меню. Включите руками: сообщество → Управление → Сообщения → Настройки для бота → «Возможности ботов». ${NEW_KEY_HINT}`,
      }),
  action: { label: 'Открыть сообщество', url: getAuthorUrl(-groupId) },
});

/** VK's error code for too many calls a second. */
const TOO_MANY_CALLS = 6;

/** VK has rejected the call itself, rather than failed or been too busy. */
const isRefusal = (error: unknown) =>
  error instanceof VkApiError && !error.isUnsure && error.code !== TOO_MANY_CALLS;

/** In a new community Long Poll is off, until this test switches it on. */
const isLongPollOff = (error: unknown) =>
  error instanceof VkApiError && error.code === 100 && /long ?poll/i.test(error.message);

function describeFailure(error: unknown): BotAlert {
  const reason = humanizeVkError(extractErrorMessage(error));
  return isRefusal(error)
    ? {
        title: 'Проверка не прошла',
        message: `VK отклонил запрос — проверьте, что у ключа группы есть право на сообщения и они включены в сообществе.\n${reason}`,
      }
    : {
        title: 'Не удалось проверить подключение',
        message: `Бот включён, но проверка не дошла до VK. Попробуйте ещё раз позже.\n${reason}`,
      };
}

const LONG_POLL_SETTINGS = {
  enabled: 1,
  api_version: '5.199',
  message_new: 1,
  message_reply: 1,
  wall_reply_new: 1,
  wall_reply_edit: 1,
  board_post_new: 1,
  board_post_edit: 1,
};

type Options = {
  /** The account marks advertisements, and has no key for it yet. */
  lacksOrdToken: boolean;
  session: AccountSession;
};

/**
 * Tests whether the community's key works, and switches on at VK what the bot needs. `revert`: VK has refused the key,
 * so the bot can't work. It throws a cancellation after a change of account.
 */
export async function runBotConnectionTest(
  vk: VkProxyClient,
  group_id: number,
  { lacksOrdToken, session }: Options,
): Promise<{ alerts: BotAlert[]; revert: boolean }> {
  const config: AxiosRequestConfig = { _accountSession: session };
  /** Resolves with the error of a failed call. */
  async function tryCall(method: string, params: object): Promise<{ error?: unknown }> {
    try {
      await vk.call(method, { ...params }, config);
      return {};
    } catch (error) {
      return { error };
    } finally {
      assertAccountSession(session);
    }
  }

  for (const [method, params] of [
    ['groups.getLongPollServer', { group_id }],
    ['messages.getConversations', { count: 1 }],
  ] as const) {
    const { error } = await tryCall(method, params);
    if (error && !isLongPollOff(error)) {
      return { alerts: [describeFailure(error)], revert: isRefusal(error) };
    }
  }

  const capabilities = await tryCall('groups.setSettings', { group_id, bots_capabilities: 1 });
  const longPoll = await tryCall('groups.setLongPollSettings', { group_id, ...LONG_POLL_SETTINGS });
  const failed = [capabilities, longPoll].find(({ error }) => error && !isRefusal(error));
  const isLongPollRefused = isRefusal(longPoll.error);
  const alerts = [
    isRefusal(capabilities.error)
      ? botCapabilitiesAlert(group_id, isLongPollRefused)
      : isLongPollRefused && BOT_LONG_POLL_ALERT,
    failed && describeFailure(failed.error),
    lacksOrdToken && ORD_ALERT,
  ].filter((alert) => alert !== false && alert !== undefined);
  return { alerts, revert: false };
}
