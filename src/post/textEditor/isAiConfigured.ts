import type { Settings } from '@/records/settings/settings';

export const AI_NOT_CONFIGURED_HINT =
  'ИИ не подключён. Ещё → Настройки → ИИ: вставьте ключ ProxyAPI.';

/** Whether there is a key for the chosen AI provider. */
export function isAiConfigured(settings: Settings | null | undefined): boolean {
  if (!settings) return false;
  const provider = (settings.ai_provider || 'groq').toLowerCase();
  const keys: Record<string, string | undefined> = {
    proxyapi: settings.ai_api_key_proxyapi,
    openrouter: settings.ai_api_key_openrouter,
  };
  const key = provider in keys ? keys[provider] : settings.ai_api_key_groq;
  return Boolean(key?.trim());
}
