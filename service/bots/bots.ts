/*
 * Serves the bot's templates, its configuration, hints for editing its texts and its journal; none
 * of these routes saves anything. Requests pass the header check first, then `findGroup` ends
 * those for a community that is not connected. `offeredBot` supplies a version 2 configuration
 * even where none is saved, and `describeTexts` walks through a configuration the app sends.
 */
import { z } from 'zod';
import { findCommunity } from '@/core/community/communityIds';
import { type BotConfigV2, BotConfigV2Schema } from '@/records/bot/bot';
import type { FlowField } from '@/records/bot/botRuns';
import { type Family, readBody, refuse } from '../family';
import { getSettings } from '../settings';
import { type Account, perAccount } from '../world';
import { botTemplates, PRIVACY_NOTICE } from './botTemplates';

export const DEFAULT_GREETING = 'Здравствуйте! Я бот-секретарь сообщества. Чем помочь?';
export const DEFAULT_FINAL_TEXT = 'Спасибо! Передал администратору.';

/** What people did with the bot of each community, by its number. */
const getJournal = perAccount(({ data }) => (data.botJournal ?? {}) as Record<string, unknown[]>);

/** A community's secretary bot. Its configuration is saved with the settings. */
export const bots: Family = (app) => {
  // Has to stand above the routes: Hono runs handlers in the order they were added.
  app.use('/bot/*', async (c, next) => {
    if (c.req.header('x-bot-schema') !== '2') refuse(400, 'Не хватает заголовка X-Bot-Schema: 2');
    await next();
  });

  app.get('/bot/templates', (c) => c.json(botTemplates()));

  app.get('/bot/:group/config', (c) =>
    c.json({ config: offeredBot(c.var.account, c.req.param('group')) }),
  );

  app.post('/bot/:group/flow', async (c) => {
    // Called only for its 404, and before the body is read, so an unknown community is reported
    // first.
    findGroup(c.var.account, c.req.param('group'));
    const { config } = await readBody(c, z.strictObject({ config: BotConfigV2Schema }));
    return c.json({ fields: describeTexts(config), notes: [] });
  });

  app.get('/bot/:group/journal', (c) => {
    // The journal is kept by the community's number, while the path may name it in another way.
    const { group_id } = findGroup(c.var.account, c.req.param('group'));
    return c.json({
      enabled: getSettings(c.var.account).secretary_bot_journal_enabled,
      dialogs: (getJournal(c.var.account)[group_id] ?? []).slice(0, 50),
    });
  });
};

function findGroup(account: Account, name: string) {
  return (
    findCommunity(getSettings(account).groups, name) ?? refuse(404, 'Сообщество не подключено')
  );
}

/** The community's bot; for one that was never configured a bot made of the account's texts, also from version 1. */
function offeredBot(account: Account, name: string): BotConfigV2 {
  const { bot } = findGroup(account, name);
  // From here on `bot` is either missing or of version 1, which has just the parts `ad` and
  // `news`.
  if (bot?.version === 2) return bot;
  const { bot_greeting_text, bot_ad_terms_text, bot_ad_price } = getSettings(account);
  const scenarios = botTemplates().filter(({ template }) => ['ad', 'news'].includes(template));
  return {
    version: 2,
    rev: 0,
    greeting: bot?.greeting ?? bot_greeting_text,
    scenarios: scenarios.map((scenario) => {
      // Without a bot both buttons are on, though the templates come switched off; version 1 keeps
      // its own switches.
      const enabled = bot ? bot[scenario.template as 'ad' | 'news'].enabled : true;
      // Empty values differ: with `terms` and `price` both empty in version 1, the intro stays
      // empty because of `??`, but the price falls back to the account's because of `||`.
      return scenario.template === 'ad'
        ? {
            ...scenario,
            enabled,
            intro: bot?.ad.terms ?? bot_ad_terms_text ?? scenario.intro,
            price: bot?.ad.price || bot_ad_price,
          }
        : { ...scenario, enabled };
    }),
  };
}

/** Hints for each text that the user can edit, by its path. */
function describeTexts({ greeting, scenarios }: BotConfigV2): Record<string, FlowField> {
  const fields: Record<string, FlowField> = {};
  const add = (
    path: string,
    max_length: number,
    value: string | null,
    default_value: string | null = null,
  ) => {
    // Only null gives way to the default: a null greeting previews `DEFAULT_GREETING`, an empty
    // one previews as empty.
    const preview_text = value ?? default_value ?? '';
    // A path that is added twice keeps only the later hint.
    fields[path] = {
      ...{ max_length, default_value, preview_text, message_limit: 4096 },
      ...{ context: '', preview_buttons: [] },
    };
  };
  add('greeting', 2048, greeting, DEFAULT_GREETING);
  for (const { id, label, template, intro, privacy_notice, final_text, steps } of scenarios) {
    const scenario = `scenarios.${id}`;
    add(`${scenario}.label`, 24, label);
    add(`${scenario}.intro`, 3500, intro, '');
    add(`${scenario}.final_text`, 1000, final_text, DEFAULT_FINAL_TEXT);
    if (template === 'ad') add(`${scenario}.privacy_notice`, 1000, privacy_notice, PRIVACY_NOTICE);
    // The inner loops reuse the name `id`, so the outer path is kept in `scenario` and `step`.
    for (const { id, prompt, options } of steps) {
      const step = `${scenario}.steps.${id}`;
      add(`${step}.prompt`, 1000, prompt);
      for (const { id, label, then } of options ?? []) {
        add(`${step}.options.${id}.label`, 36, label);
        // An option may lead to something other than a reply. The type is checked first because
        // `in` throws on a string. For the FAQ template this adds
        // `scenarios.faq.steps.question.options.hours.then.reply`.
        if (typeof then === 'object' && 'reply' in then) {
          add(`${step}.options.${id}.then.reply`, 2000, then.reply);
        }
      }
    }
  }
  return fields;
}
