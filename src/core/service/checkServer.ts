import axios from 'axios';
import type { OwnServer } from './ownServer';

/** Whether the service answers there. Nothing but the typed key goes along. */
export async function checkServer({ url, apiKey }: OwnServer): Promise<string> {
  try {
    const { data } = await axios.get(`${url}/health/live`, {
      timeout: 10_000,
      headers: apiKey ? { Authorization: `Bearer ${apiKey}` } : {},
    });
    return data?.status === 'ok' ? '✅ Сервер доступен' : '❌ Неожиданный ответ';
  } catch {
    return '❌ Не удалось подключиться';
  }
}
