import { useEffect, useEffectEvent, useState } from 'react';
import { useStore } from 'zustand';
import { toast } from '@/core/toast';
import { useStableCallbacks } from '@/core/useStableCallbacks';
import type { BotConfigV2 } from '@/records/bot/bot';
import { effectiveBotConfig } from '@/records/bot/botConfig';
import type { BotIssue } from '@/records/bot/botIssues';
import { useSettingsForm } from '../../form/SettingsFormProvider';
import { useBotFlow } from '../data/botFlow';
import { simulateBot } from '../data/botRequests';
import { createBotChat } from './createBotChat';

/** A test dialogue with the bot as the settings form holds it. */
export function useBotChat(
  groupId: string,
  config: BotConfigV2,
  onIssue: (issue: BotIssue) => void,
) {
  const { findGroup } = useSettingsForm();
  const { subscribeCommit } = useBotFlow();
  const host = useStableCallbacks({
    simulate: (request: Parameters<typeof simulateBot>[1], signal: AbortSignal) =>
      simulateBot(groupId, request, signal),
    onIssue,
  });
  const [chat] = useState(() => createBotChat(host));

  const update = (bot: BotConfigV2) => {
    // Only for a moment, because it covers the title of a sheet.
    if (chat.update(bot)) toast.info('Меню обновлено', undefined, 2000);
  };
  const follow = useEffectEvent(update);
  useEffect(() => follow(config), [config]);
  useEffect(() => chat.close, [chat]);

  const replayTexts = useEffectEvent((path: string) => {
    // The edit itself may not have been rendered yet.
    const bot = effectiveBotConfig(findGroup(groupId) ?? {});
    if (bot) update(bot);
    chat.replayTexts(path);
  });
  useEffect(() => subscribeCommit?.((path) => replayTexts(path)), [subscribeCommit]);

  return { ...chat, ...useStore(chat.store), update };
}
