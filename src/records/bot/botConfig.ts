import type { BotConfigAny, BotConfigV2 } from './bot';

// Beside the schemas, whose library the app's start does without.

/** The community's configuration when it is one that the app can edit. */
export function effectiveBotConfig(entry: { bot?: BotConfigAny | null }): BotConfigV2 | null {
  if (!entry.bot) return null;
  if (entry.bot.version === 2) return entry.bot;
  console.warn('bot_schema_mismatch: expected version 2');
  return null;
}

export function emptyBotConfig(): BotConfigV2 {
  return { version: 2, rev: 0, greeting: null, scenarios: [] };
}
