import { z } from 'zod';
import { isDeepEqual } from '@/core/isDeepEqual';
import {
  type Settings,
  SettingsCreateSchema,
  SettingsReadSchema,
} from '@/records/settings/settings';
import { checked, type Family, readBody, refuse } from './family';
import { readCommunityKey } from './vk/demoKeys';
import { type Account, perAccount } from './world';

type Bot = Settings['groups'][number]['bot'];

export const getSettings = perAccount(({ data }) => {
  const groups = (data.settings?.groups ?? []) as { bot?: Bot }[];
  const settings = SettingsReadSchema.parse({
    vk_token: '',
    ...data.settings,
    groups: groups.map((group) => ({ ...group, bot: null })),
  });
  // Bots aren't checked here: one may have been stored under older or newer rules.
  for (const [index, group] of settings.groups.entries()) group.bot = groups[index]?.bot ?? null;
  return settings;
});

/** Secrets are sent only as "***". Sent back like that, they stay unchanged. */
const SECRETS = [
  'ai_api_key_groq',
  'ai_api_key_proxyapi',
  'ai_api_key_openrouter',
  'tg_bot_token',
  'tg_api_hash',
] as const;

function masked(settings: Settings) {
  const secrets = SECRETS.map((key) => [key, settings[key] ? '***' : settings[key]]);
  return { ...settings, ...Object.fromEntries(secrets) };
}

/**
 * Merges the validated request into the stored settings: fields that it leaves out stay, in each
 * community too.
 */
function merge(
  settings: Settings,
  sent: Record<string, unknown>,
  checked: Record<string, unknown>,
) {
  const written = onlySent(sent, checked);
  for (const key of SECRETS) if (written[key] === '***') delete written[key];
  if ('groups' in sent) {
    const sentEntries = sent.groups as Record<string, unknown>[];
    const entries = checked.groups as Settings['groups'];
    written.groups = entries.map((entry, index) => {
      const stored = settings.groups.find(({ group_id }) => group_id === entry.group_id);
      return stored ? { ...stored, ...onlySent(sentEntries[index] ?? {}, entry) } : entry;
    });
  }
  Object.assign(settings, written, { updated_at: new Date().toISOString() });
  if (!settings.groups.some(({ group_id }) => group_id === settings.active_group_id)) {
    settings.active_group_id = null;
  }
}

const onlySent = (sent: Record<string, unknown>, checked: Record<string, unknown>) =>
  Object.fromEntries(Object.entries(checked).filter(([key]) => key in sent));

/** Whether the service can act at VK for the user. */
export function hasVkLogin(account: Account) {
  const { vk_token, vk_token_invalid_at } = getSettings(account);
  return Boolean(vk_token) && !vk_token_invalid_at;
}

export const settings: Family = (app) => {
  app.use('/settings/*', async (c, next) => {
    // Without this header the real service answers in an old format, which the app can't read.
    if (c.req.header('x-bot-schema') !== '2') refuse(400, 'Не хватает заголовка X-Bot-Schema: 2');
    await next();
  });

  app.get('/settings', (c) => c.json(masked(getSettings(c.var.account))));

  app.post('/settings', async (c) => {
    const stored = getSettings(c.var.account);
    const sent = withoutUnchangedBots(await readBody(c, z.looseObject({})), stored);
    const settings = checked(SettingsCreateSchema, sent);
    refuseForeignKeys(settings.groups);
    countBotRevisions(settings.groups, stored);
    merge(stored, sent, settings);
    return c.json(masked(stored));
  });

  app.put('/settings/active-group', async (c) => {
    const { group_id } = await readBody(c, z.object({ group_id: z.string().min(1).max(255) }));
    const stored = getSettings(c.var.account);
    if (!stored.groups.some((group) => group.group_id === group_id)) {
      refuse(404, 'Это сообщество не подключено');
    }
    stored.active_group_id = group_id;
    return c.json({ ok: true });
  });

  app.patch('/settings/timezone', async (c) => {
    const { timezone } = await readBody(c, z.object({ timezone: z.string().min(1).max(64) }));
    if (!isTimeZone(timezone)) refuse(422, 'Неизвестный часовой пояс');
    getSettings(c.var.account).timezone = timezone;
    return c.json({ ok: true });
  });

  app.post('/settings/test-telegram', (c) => {
    const ok = Boolean(getSettings(c.var.account).tg_bot_token);
    return c.json({ ok, message: ok ? 'Сообщение отправлено' : 'Сначала сохраните токен бота' });
  });
};

/** A bot that comes back as it is stays, also if the rules have changed since it was stored. */
function withoutUnchangedBots(sent: Record<string, unknown>, stored: Settings) {
  if (!Array.isArray(sent.groups)) return sent;
  const groups = sent.groups.map((group) => {
    const known = stored.groups.find(({ group_id }) => group_id === group?.group_id);
    if (!known || !isDeepEqual(known.bot, group.bot)) return group;
    const { bot, ...others } = group;
    return others;
  });
  return { ...sent, groups };
}

/** Each change of a bot gets the next revision; one that was made to an older revision is refused. */
function countBotRevisions(groups: Settings['groups'], stored: Settings) {
  for (const { group_id, bot } of groups) {
    if (bot?.version !== 2) continue;
    const known = stored.groups.find((group) => group.group_id === group_id)?.bot;
    const rev = known?.version === 2 ? (known.rev ?? 0) : 0;
    if (known && bot.rev !== rev) refuse(409, 'Бота изменили на другом устройстве');
    bot.rev = rev + 1;
  }
}

function refuseForeignKeys(groups: Settings['groups']) {
  for (const [index, { group_id, community_token }] of groups.entries()) {
    const owner = readCommunityKey(community_token)?.id;
    if (!owner || !/^\d+$/.test(group_id) || String(owner) === group_id) continue;
    const loc = ['body', 'groups', index, 'community_token'];
    refuse(422, [{ loc, msg: 'Это ключ другого сообщества' }]);
  }
}

function isTimeZone(timeZone: string) {
  try {
    new Intl.DateTimeFormat('en', { timeZone });
    return true;
  } catch {
    return false;
  }
}
