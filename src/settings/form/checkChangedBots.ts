import { findCommunity } from '@/core/community/communityIds';
import type { GroupBody, SettingsBody } from '@/core/settings/settingsForm';
import { BotConfigV2Schema } from '@/records/bot/bot';
import { botIssuePath, humanizeBotIssue } from '@/records/bot/botIssues';
import { communityName } from '@/records/settings/communityName';
import type { Settings } from '@/records/settings/settings';
import { type SettingsBotIssue, settingsBotValidationIssue } from '../bots/data/botErrors';

/** A bot that the service would refuse, or has refused, and with it the whole save. */
export class BotIssueError extends Error {
  constructor(
    readonly issue: SettingsBotIssue,
    groups: readonly GroupBody[],
    cause?: unknown,
  ) {
    const group = findCommunity(groups, issue.groupId);
    super(`Бот · ${group ? communityName(group) : issue.groupId}: ${issue.message}`, { cause });
  }
}

/**
 * Throws when the user has made a bot that can't be saved. A bot that goes back as it came isn't checked: it may follow
 * newer rules, and must not keep all other settings from being saved.
 */
export function checkChangedBots({ groups = [] }: SettingsBody, stored: Settings): void {
  const changed = groups.filter(
    ({ group_id, bot }) => bot !== findCommunity(stored.groups, group_id)?.bot,
  );
  const issue = findBotConfigIssue(changed);
  if (issue) throw new BotIssueError(issue, groups);
}

export function findBotConfigIssue(groups: readonly GroupBody[]): SettingsBotIssue | null {
  for (const { group_id, bot } of groups) {
    const { error } = bot ? BotConfigV2Schema.safeParse(bot) : {};
    if (!error) continue;
    const { path = [], message = 'Проверьте настройки' } = error.issues[0] ?? {};
    return {
      groupId: group_id,
      field: botIssuePath(path.join('.'), bot),
      message: humanizeBotIssue(message),
    };
  }
  return null;
}

/** The error of a refused save that names the bot's field; undefined when no bot was the reason. */
export function explainBotError(
  error: unknown,
  { groups = [] }: SettingsBody = {},
): BotIssueError | undefined {
  if (error instanceof BotIssueError) return error;
  const issue = settingsBotValidationIssue(error, groups);
  return issue ? new BotIssueError(issue, groups, error) : undefined;
}
