import type { BotConfigAny, BotConfigV2 } from './bot';

// Kept apart from the schemas, so that the app's start doesn't load zod, which takes a tenth of it.

/** The community's bot, or null when its version is one that the app can't edit. */
export function effectiveBotConfig(entry: { bot?: BotConfigAny | null }): BotConfigV2 | null {
  if (!entry.bot) return null;
  if (entry.bot.version === 2) return entry.bot;
  console.warn('bot_schema_mismatch: expected version 2');
  return null;
}

export function emptyBotConfig(): BotConfigV2 {
  return { version: 2, rev: 0, greeting: null, scenarios: [] };
}
