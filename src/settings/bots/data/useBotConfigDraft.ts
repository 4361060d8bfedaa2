import { useQuery } from '@tanstack/react-query';
import { findCommunity, normalizeGroupId } from '@/core/community/communityIds';
import type { BotConfigV2 } from '@/records/bot/bot';
import { effectiveBotConfig } from '@/records/bot/botConfig';
import { makeFrom } from '../../form/firstBase';
import { useSettingsForm } from '../../form/SettingsFormProvider';
import { loadBotConfig } from './botRequests';

type BotChange = Partial<BotConfigV2> | ((bot: BotConfigV2) => Partial<BotConfigV2>);

/**
 * The bot of a community as the settings form holds it, or, until the first edit of one that was never configured, as
 * the service offers it.
 */
export function useBotConfigDraft(groupId: string) {
  const { form, settings, updateGroup } = useSettingsForm();
  const group = findCommunity(form.groups, groupId);
  const own = group ? effectiveBotConfig(group) : null;
  const offered = useQuery({
    queryKey: [
      'bot-config',
      normalizeGroupId(groupId),
      // The service builds the offered bot from these texts.
      settings?.bot_greeting_text,
      settings?.bot_ad_terms_text,
      settings?.bot_ad_price,
    ],
    queryFn: ({ signal }) => loadBotConfig(groupId, signal),
    staleTime: 60_000,
    enabled: group !== undefined && !own,
  });
  const cfg = own ?? (group && offered.data);

  return {
    group,
    cfg,
    /** `change` may be a function of the bot as it is by then, so that two edits from one render both stay. */
    setBot(change: BotChange) {
      updateGroup(groupId, (group) => {
        const bot = effectiveBotConfig(group) ?? (cfg && makeFrom(cfg));
        if (!bot) return {};
        const fields = typeof change === 'function' ? change(bot) : change;
        return { bot: { ...bot, ...fields }, botSchemaError: undefined };
      });
    },
    loading: !cfg && offered.isLoading,
    error: cfg ? null : offered.error,
    retry: () => void offered.refetch(),
  };
}
