import { isAxiosError } from 'axios';
import { UNREADABLE_REPLY } from '@/core/api/validateReply';
import { extractErrorMessage, toObject } from '@/core/errors/errorTexts';
import type { BotConfigV2 } from '@/records/bot/bot';
import { type BotIssue, botIssuePath, humanizeBotIssue } from '@/records/bot/botIssues';

/** A bot's issue that kept the settings from being saved. */
export type SettingsBotIssue = BotIssue & { groupId: string };

type Entry = { field: string; message: string };

const joinPath = (loc: unknown) => (Array.isArray(loc) ? loc.join('.') : '');

/** The message for a failed request of the bot's pages; it names the fields that the service has refused. */
export function botFlowError(error: unknown, fallback: string): string {
  if (!isAxiosError(error) || error.code === UNREADABLE_REPLY) return fallback;
  const body = toObject(error.response?.data);
  const { details } = toObject(body.error);
  if (Array.isArray(details)) {
    const entries = details.map(toObject);
    const lines = entries.map(
      ({ field = 'Настройки', message = 'Проверьте значение' }) => `${field}: ${message}`,
    );
    const isState = entries.some(({ field }) => String(field ?? '').includes('data'));
    return `${lines.join('\n')}${isState ? ' Начните проверку заново: состояние диалога не подходит или превышает допустимый размер.' : ''}`;
  }
  if (Array.isArray(body.detail)) {
    return body.detail
      .map(toObject)
      .map(({ loc, msg }) => `${joinPath(loc)}: ${msg}`)
      .join('\n');
  }
  return extractErrorMessage(error) || fallback;
}

/** The fields that the service has refused. */
function readEntries(error: unknown): Entry[] {
  if (!isAxiosError(error) || error.response?.status !== 422) return [];
  const { error: failure, detail } = toObject(error.response.data);
  const { details } = toObject(failure);
  const fallback = 'Проверьте это поле';
  if (Array.isArray(details)) {
    return details.map(toObject).map(({ field = '', message = fallback }) => ({
      field: String(field),
      message: String(message),
    }));
  }
  if (!Array.isArray(detail)) return [];
  return detail
    .map(toObject)
    .map(({ loc, msg = fallback }) => ({ field: joinPath(loc), message: String(msg) }));
}

/** The first field of the bot that the service has refused. */
export const botValidationField = (error: unknown, config: BotConfigV2 | null): BotIssue | null =>
  findField(readEntries(error), config);

function findField(entries: readonly Entry[], config: BotConfigV2 | null): BotIssue | null {
  for (const { field, message } of entries) {
    const path = withoutMember(botIssuePath(field, config), config);
    if (path && /^(greeting|scenarios)$|^scenarios\./.test(path)) {
      return { field: path, message: humanizeBotIssue(message) };
    }
  }
  return null;
}

/**
 * The service lists the faults of an option's `then` for each form that it may have. Only those of the form that it has
 * concern the user; their path is returned without the name of the form.
 */
function withoutMember(path: string, config: BotConfigV2 | null): string | undefined {
  if (path.includes('literal[')) return undefined;
  const [, base, form, rest] = /^(.*\.then)\.(BotReply|BotScenarioRef)\.(.*)$/.exec(path) ?? [];
  if (!base) return path;
  let node: unknown = config;
  for (const part of base.split('.')) {
    node = Array.isArray(node) ? node.find(({ id }) => id === part) : toObject(node)[part];
  }
  const isOfForm = (form === 'BotReply' ? 'reply' : 'scenario') in toObject(node);
  return isOfForm ? `${base}.${rest}` : undefined;
}

/** The first field of a bot for which the service has refused to save the settings. `groups` are those of the request. */
export function settingsBotValidationIssue(
  error: unknown,
  groups: readonly { group_id: string; bot: unknown }[],
): SettingsBotIssue | null {
  const byGroup = new Map<number, Entry[]>();
  for (const { field, message } of readEntries(error)) {
    const path = field.split(/\s*→\s*/).join('.');
    const [, index, rest] = /^(?:body\.)?groups\.(\d+)\.bot(?:\.(.*))?$/.exec(path) ?? [];
    if (index === undefined) continue;
    const entries = byGroup.get(Number(index)) ?? [];
    byGroup.set(Number(index), [...entries, { field: rest ?? 'scenarios', message }]);
  }
  for (const [index, entries] of byGroup) {
    const group = groups[index];
    const issue = group && findField(entries, group.bot as BotConfigV2 | null);
    if (issue) return { groupId: group.group_id, ...issue };
  }
  return null;
}
