import type { GroupDraft } from '@/core/settings/settingsForm';
import type { BotConfigV2 } from '@/records/bot/bot';
import { effectiveBotConfig } from '@/records/bot/botConfig';

/** The buttons that people see in the bot's menu. */
export const enabledBranchTitles = ({ scenarios }: BotConfigV2): string[] =>
  scenarios.filter(({ in_menu, enabled }) => in_menu && enabled).map(({ label }) => label);

/** The state of a community's bot in one line. */
export function botStatusSubtitle(group: GroupDraft): string {
  if (!group.community_token.trim()) return 'Нет ключа сообщества';
  if (!group.bot_enabled) return 'Выключен';
  const bot = effectiveBotConfig(group);
  if (!bot) return 'Включён · настройки аккаунта';
  return `Включён · ${enabledBranchTitles(bot).join(', ') || 'передаёт сообщения вам'}`;
}
