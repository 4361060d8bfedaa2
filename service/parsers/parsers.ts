/*
 * Serves the HTTP routes for parsers: listing, creating, editing, deleting, running, searching,
 * and copying a found post to the garage. A handler with an id in its path first resolves it
 * through findParser, which refuses an unknown one with 404, and then works on the live record.
 * Bodies pass through a zod schema by way of readBody before they are used. The search routes
 * share findPosts for the results and toPage for cutting them into pages.
 */
import { z } from 'zod';
import {
  isVkParser,
  ParserConfigSchema,
  type ParserCreate,
  ParserCreateSchema,
  ParserUpdateSchema,
} from '@/records/parsers';
import type { VkSearchResponse, VkSearchResult } from '@/records/vk/vkSearch';
import { type Family, readBody, refuse } from '../family';
import { addItem } from '../garage/garageItems';
import { getSettings } from '../settings';
import { findPosts, nameOfWall } from './findPosts';
import { changeParser, findParser, getParsers, removeParser } from './parserRecords';
import { runParser } from './runParser';

const PAGE = 20;

const ToGarage = z.strictObject({
  text: z.string(),
  attachments: z.array(z.strictObject({ type: z.literal('photo'), url: z.string() })),
  source_url: z.string(),
  source_group_name: z.string(),
});

/** The service reads these sites; others need a parser made to order. */
const KNOWN_SITE = /^(https?:\/\/)?([\w-]+\.)*example\.(com|org|net)(\/|$)/;

/**
 * The cursor is the offset of the next page as text, and null ends the paging. With 45 posts and a
 * size of 20, offset 0 gives "20", 20 gives "40", and 40 returns five posts and null, as 60 is
 * past the end.
 */
function toPage(all: VkSearchResult[], from: number, size: number): VkSearchResponse {
  const next = from + size;
  return {
    results: all.slice(from, next),
    total_count: all.length,
    keyword: '',
    next_from: next < all.length ? String(next) : null,
  };
}

/**
 * Holds the rules that depend on the type: a parser that isVkParser rejects needs a schedule,
 * vk_search needs a keyword and the other types an address. Only vk_wall may lack a name, because
 * the create route then takes it from the wall.
 */
function checkSource(parser: ParserCreate) {
  const { parser_type, source_url, keyword, cron, name } = parser;
  if (!isVkParser(parser) && !cron) refuse(422, 'Укажите расписание');
  if (parser_type === 'vk_search' ? !keyword : !source_url) refuse(422, 'Укажите источник');
  if (!name && parser_type !== 'vk_wall') refuse(422, 'Укажите название');
  if (parser_type === 'site' && !/vk\.(com|ru)/.test(source_url ?? '')) {
    if (!KNOWN_SITE.test(source_url ?? '')) {
      refuse(
        422,
        'Этот сайт ещё не подключён. Парсер для него можно заказать в разделе «Магазин парсеров»',
      );
    }
  }
}

export const parsers: Family = (app) => {
  app.get('/parsers', (c) => c.json(getParsers(c.var.account)));

  app.post('/parsers', async (c) => {
    const body = await readBody(c, ParserCreateSchema);
    checkSource(body);
    const wall = body.parser_type === 'vk_wall' && nameOfWall(c.var.account, body.source_url ?? '');
    // The value is false for types other than vk_wall, a name for a known wall, and undefined for
    // an unknown one. Just the last is an error, so the comparison has to stay strict.
    if (wall === undefined) refuse(404, 'ВКонтакте не знает такой страницы');
    // An empty name falls back to the wall's too, hence || and not ??. A false wall can't end up
    // as the name, since checkSource has refused nameless parsers of other types.
    const parser = ParserConfigSchema.parse({ ...body, name: body.name || wall });
    getParsers(c.var.account).push(parser);
    return c.json(parser, 201);
  });

  app.post('/parsers/search-ad-hoc', async (c) => {
    const { keyword, count, start_from } = await readBody(
      c,
      z.strictObject({
        keyword: z.string().min(2),
        count: z.int().max(200),
        start_from: z.string().optional(),
      }),
    );
    const found = findPosts(c.var.account, { parser_type: 'vk_search', keyword, source_url: null });
    return c.json(toPage(found, Number(start_from ?? 0), count));
  });

  app.patch('/parsers/:id', async (c) => {
    const parser = findParser(c.var.account, c.req.param('id'));
    changeParser(parser, await readBody(c, ParserUpdateSchema));
    return c.json(parser);
  });

  app.delete('/parsers/:id', (c) => {
    removeParser(c.var.account, findParser(c.var.account, c.req.param('id')));
    return c.body(null, 204);
  });

  app.post('/parsers/:id/run-now', async (c) => {
    const parser = findParser(c.var.account, c.req.param('id'));
    const outcome = await runParser(c.var.account, parser);
    // The outcome is spread last to override the defaults. When a long run is answered early with
    // an empty outcome, the zeros stay, and the parser's last_status says that it is still
    // running.
    return c.json({
      parser,
      parsed_count: 0,
      created_count: 0,
      unchanged: false,
      errors: [],
      ...outcome,
    });
  });

  app.post('/parsers/:id/search', async (c) => {
    const parser = findParser(c.var.account, c.req.param('id'));
    const { start_from } = await readBody(c, z.strictObject({ start_from: z.string().optional() }));
    return c.json(toPage(findPosts(c.var.account, parser), Number(start_from ?? 0), PAGE));
  });

  app.post('/parsers/:id/group-wall', async (c) => {
    const parser = findParser(c.var.account, c.req.param('id'));
    const { offset, count } = await readBody(
      c,
      z.strictObject({ offset: z.int(), count: z.int().max(100) }),
    );
    return c.json(toPage(findPosts(c.var.account, parser), offset, count));
  });

  app.post('/parsers/:id/to-garage', async (c) => {
    const parser = findParser(c.var.account, c.req.param('id'));
    const { text, attachments, ...source } = await readBody(c, ToGarage);
    // The post goes to the parser's first default group, or to the account's active group if there
    // is none.
    const item = addItem(c.var.account, {
      ...source,
      post_text: text,
      post_attachments: attachments,
      target_group: parser.default_groups[0] ?? getSettings(c.var.account).active_group_id,
    });
    return c.json({
      post_id: item.post_id,
      status: item.status,
      route: 'personal',
      personal_reason: null,
    });
  });
};
