import { createContext, use } from 'react';
import type { BotConfigV2 } from '@/records/bot/bot';
import type { BotIssue } from '@/records/bot/botIssues';
import type { BotReply } from '@/records/bot/botScenario';

export type BotEdit = (bot: BotConfigV2) => BotConfigV2;

/** What all fields of the constructor share: the bot that they edit, and what is wrong with it. */
type BotEditing = {
  config: BotConfigV2;
  /** With `isTyping` the edit counts as finished only when the field is left. */
  edit: (change: BotEdit, isTyping?: boolean) => void;
  onFieldLeft?: () => void;
  issues: readonly BotIssue[];
  /** The field that must come into view and take the keyboard, once. */
  focus?: { field: string };
  onFocused: () => void;
  /** Answers that gave way to another choice, by the place of their option. They are back when it is chosen again. */
  replies?: Map<string, BotReply>;
};

const BotEditingContext = createContext<BotEditing | null>(null);

export const BotEditingProvider = BotEditingContext;

export function useBotEditing(): BotEditing {
  const editing = use(BotEditingContext);
  if (!editing) throw new Error('useBotEditing outside of BotEditingProvider');
  return editing;
}
