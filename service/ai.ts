/*
 * Answers the app's AI requests by fixed rules, without calling a model. Processing, models and
 * balance depend on whether the account's settings hold a key for the provider concerned. A
 * missing key is not an HTTP error: the answer has status 200 with `ok: false` and a code.
 */
import { z } from 'zod';
import { type Family, readBody } from './family';
import { getSettings } from './settings';
import type { Account } from './world';

const Request = z.object({
  text: z.string().max(10000),
  action: z.enum(['proofread', 'short', 'custom']),
  custom_prompt: z.string().optional(),
});

/** Stand-ins for the AI: simple rules that visibly change the text. */
const ACTIONS: Record<z.infer<typeof Request>['action'], (text: string) => string> = {
  // `привет  , мир. как дела` becomes `Привет, мир. Как дела`. Double spaces go first, because the
  // next rule removes just one space before a mark.
  proofread: (text) =>
    text
      .replace(/ {2,}/g, ' ')
      .replace(/ ([,.!?])/g, '$1')
      .replace(/(^|[.!?]\s+)(\p{Ll})/gu, (_, before, letter) => before + letter.toUpperCase()),
  // Keeps the first two sentences: `Раз. Два! Три?` becomes `Раз. Два!`. The marks survive because
  // the split only looks back at them.
  short: (text) =>
    text
      .split(/(?<=[.!?])\s+/)
      .slice(0, 2)
      .join(' '),
  // For an empty text `trim` removes the blank lines, leaving the question alone.
  custom: (text) => `${text}\n\nА что думаете вы?`.trim(),
};

const MODELS = {
  groq: [
    { id: 'llama-3.1-8b-instant', name: 'Llama 3.1 8B', is_free: true, description: 'Быстрая' },
    { id: 'llama-3.3-70b-versatile', name: 'Llama 3.3 70B', is_free: true, description: 'Умнее' },
  ],
  proxyapi: [
    {
      id: 'anthropic/claude-sonnet',
      name: 'Claude Sonnet',
      is_free: false,
      description: 'Длинные тексты',
    },
    { id: 'google/gemini-flash', name: 'Gemini Flash', is_free: false, description: 'Быстрая' },
    { id: 'openai/gpt-4o', name: 'GPT-4o', is_free: false, description: 'Точная' },
    { id: 'openai/gpt-4o-mini', name: 'GPT-4o mini', is_free: false, description: 'Недорогая' },
    { id: 'deepseek/deepseek-chat', name: 'DeepSeek Chat', is_free: false, description: '' },
  ],
  openrouter: [
    { id: 'llama-3.1-8b-instant', name: 'Llama 3.1 8B', is_free: true, description: 'Бесплатная' },
    {
      id: 'qwen-2.5-72b',
      name: 'Qwen 2.5 72B',
      is_free: false,
      description: 'Хорошо пишет по-русски',
    },
  ],
};

const missingKey = { ok: false, code: 'missing_key', error: 'Добавьте ключ ИИ в настройках' };

/**
 * A provider without an entry here, say `x`, gives undefined, and callers treat that and an empty
 * key alike as missing.
 */
function getStoredKey(account: Account, provider: string) {
  const settings = getSettings(account);
  const keys: Record<string, string> = {
    groq: settings.ai_api_key_groq,
    proxyapi: settings.ai_api_key_proxyapi,
    openrouter: settings.ai_api_key_openrouter,
  };
  return keys[provider];
}

export const ai: Family = (app) => {
  app.post('/ai/process', async (c) => {
    const { text, action } = await readBody(c, Request);
    // The provider comes from the settings here, while `/ai/models` takes it from the query.
    const key = getStoredKey(c.var.account, getSettings(c.var.account).ai_provider);
    return c.json(key ? { ok: true, result: ACTIONS[action](text) } : missingKey);
  });

  app.get('/ai/models', (c) => {
    const provider = (c.req.query('provider') ?? 'groq') as keyof typeof MODELS;
    // This check comes before the lookup in `MODELS`, so an unlisted provider like `x` ends here
    // with an empty list.
    if (!getStoredKey(c.var.account, provider))
      return c.json({ ...missingKey, provider, models: [] });
    return c.json({ ok: true, provider, models: MODELS[provider] });
  });

  // Asks for the `proxyapi` key whichever provider the account has chosen.
  app.get('/ai/balance', (c) =>
    c.json(
      getStoredKey(c.var.account, 'proxyapi')
        ? { ok: true, balance: 412.5, currency: 'RUB', scope: 'account' }
        : missingKey,
    ),
  );

  // Needs no key, and gives the same code for every text that is not empty.
  app.post('/ai/suggest-kktu', async (c) => {
    await readBody(c, z.object({ ad_text: z.string().min(1) }));
    return c.json({ ok: true, code: '7.1.4', category: 'Посуда и кухонные принадлежности' });
  });
};
