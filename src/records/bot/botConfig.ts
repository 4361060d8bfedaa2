import { hasId, listReader, recordReader } from '@/records/recordReader';
import type { BotConfigAny, BotConfigV2 } from './bot';
import type { BotOption, BotOutcome, BotScenario, BotStep } from './botScenario';

// Kept apart from the schemas, so that the app's start doesn't load zod, which takes a tenth of it.

const readOption = recordReader<BotOption>(hasId, {
  id: '',
  label: '',
  // biome-ignore lint/suspicious/noThenProperty: the service's name; the value is never awaited
  then: (value) => (value ? (value as BotOption['then']) : 'next'),
});

const readStep = recordReader<BotStep>(hasId, {
  id: '',
  kind: 'text',
  prompt: '',
  optional: false,
  options: (value) => (Array.isArray(value) ? listReader(readOption)(value) : null),
});

const readOutcome = recordReader<BotOutcome>(() => true, { kind: 'admin', link: null });

const readScenario = recordReader<BotScenario>(hasId, {
  id: '',
  label: '',
  emoji: null,
  enabled: false,
  template: 'custom',
  in_menu: true,
  intro: null,
  privacy_notice: null,
  price: null,
  steps: listReader(readStep),
  outcome: (value) => readOutcome(value) ?? { kind: 'admin', link: null },
  final_text: null,
  legacy_v1: null,
});

/** Fills in missing fields without checking the others; unknown ones stay, so that a save sends them back. */
const readBot = recordReader<BotConfigV2>(
  ({ version, scenarios }) => version === 2 && Array.isArray(scenarios ?? []),
  { version: 2, rev: 0, greeting: null, scenarios: listReader(readScenario) },
);

/** The community's bot, or null when its version is one that the app can't edit. */
export function effectiveBotConfig(entry: { bot?: BotConfigAny | null }): BotConfigV2 | null {
  if (!entry.bot) return null;
  const bot = readBot(entry.bot);
  if (!bot) console.warn('bot_schema_mismatch: expected version 2');
  return bot ?? null;
}

export function emptyBotConfig(): BotConfigV2 {
  return { version: 2, rev: 0, greeting: null, scenarios: [] };
}
