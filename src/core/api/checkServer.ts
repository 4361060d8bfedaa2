import axios from 'axios';
import type { OwnServer } from './ownServer';

/** Whether the service answers there. Nothing but the typed key goes along. */
export async function checkServer({ url, apiKey }: OwnServer): Promise<string> {
  try {
    const { data, request } = await axios.get(`${url}/health/live`, {
      timeout: 10_000,
      headers: apiKey ? { Authorization: `Bearer ${apiKey}` } : {},
    });
    if (data?.status !== 'ok') return '❌ Неожиданный ответ';
    // A sign-in that is sent on to another address arrives there without what it holds.
    const answered = String(request?.responseURL || url).replace(/\/health\/live$/, '');
    return new URL(answered).origin === new URL(url).origin
      ? '✅ Сервер доступен'
      : `❌ Сервер отвечает по другому адресу, укажите его: ${answered}`;
  } catch {
    return '❌ Не удалось подключиться';
  }
}
