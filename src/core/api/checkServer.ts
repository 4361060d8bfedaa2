import axios from 'axios';
import type { OwnServer } from './ownServer';

/** Says whether a server that the user has typed answers. It gets no token, only the key typed with it. */
export async function checkServer({ url, apiKey }: OwnServer): Promise<string> {
  try {
    const { data, request } = await axios.get(`${url}/health/live`, {
      timeout: 10_000,
      headers: apiKey ? { Authorization: `Bearer ${apiKey}` } : {},
    });
    if (data?.status !== 'ok') return '❌ Неожиданный ответ';
    // After a redirect a POST, such as the one that signs in, arrives without its body.
    const answered = String(request?.responseURL || url).replace(/\/health\/live$/, '');
    return new URL(answered).origin === new URL(url).origin
      ? '✅ Сервер доступен'
      : `❌ Сервер отвечает по другому адресу, укажите его: ${answered}`;
  } catch {
    return '❌ Не удалось подключиться';
  }
}
