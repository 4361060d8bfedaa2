/*
 * Runs a parser: gathers the posts of its source, drops those whose address is already in the
 * garage, and adds the rest as garage items. runParser first calls startRun, which fixes the list
 * of new posts, then marks the parser as running and hands the returned function to later, where
 * the items are added and the final status is set. The caller's promise settles with that result
 * or, when patience runs out first, with an empty outcome.
 */
import type { z } from 'zod';
import { utcNow } from '@/records/idsAndTimes';
import { isVkParser, type Parser, type ParserRunResultSchema } from '@/records/parsers';
import { addItem, getGarageItems, publish } from '../garage/garageItems';
import { later } from '../later';
import { absoluteAddress, picture } from '../pictures/pictures';
import { seededRandom } from '../pictures/random';
import { getSettings } from '../settings';
import type { Account } from '../world';
import { findPosts } from './findPosts';
import { changeParser } from './parserRecords';

type Find = { text: string; photos: string[]; source_url: string; source_group_name: string };

const NEWS = [
  'Набережную закроют на ремонт с понедельника: обход через Садовую.',
  'В парке открыли площадку для собак. Вход с Лесного переулка.',
  'Кинотеатр возвращает утренние сеансы по двести рублей.',
  'Рынок в субботу работает до восьми вечера.',
  'Автобусы до пляжа пойдут каждые пятнадцать минут.',
  'Музей моря покажет карты, которые полвека лежали в запасниках.',
];

/** The texts that the source has by now: three at first, one more every ten minutes. */
function standingAt(account: Account, parser: Parser): Find[] {
  const { source_url, created_at, name } = parser;
  if (isVkParser(parser)) {
    return findPosts(account, parser)
      .slice(0, 5)
      .map(({ text, photos, post_url, owner_name }) => {
        return { text, photos, source_url: post_url, source_group_name: owner_name };
      });
  }
  // A parser created 25 minutes ago has 3 + 2 = 5 texts; the length below is capped at the size of
  // NEWS.
  const count = 3 + Math.floor((Date.now() - Date.parse(created_at)) / 600_000);
  // The address is the seed, so a source starts at the same text in each run. With a changing
  // start, the numbered addresses would shift, and the comparison with the garage would find other
  // posts new.
  const start = Math.floor(seededRandom(source_url ?? '').between(0, NEWS.length));
  return Array.from({ length: Math.min(count, NEWS.length) }, (_, index) => {
    // Wraps round the list: from a start of 4, six texts are taken as 4, 5, 0, 1, 2, 3.
    const number = (start + index) % NEWS.length;
    return {
      text: NEWS[number] ?? '',
      photos: [absoluteAddress(picture('town', number + 1))],
      source_url: `${source_url}${source_url?.endsWith('/') ? '' : '/'}${number + 1}`,
      source_group_name: name,
    };
  });
}

type Outcome = Omit<z.input<typeof ParserRunResultSchema>, 'parser'>;

/** The result of a run is decided when it starts, so that two runs at once create every post twice. */
function startRun(account: Account, parser: Parser): () => Outcome {
  const known = new Set(getGarageItems(account).map(({ source_url }) => source_url));
  const fresh = standingAt(account, parser).filter(({ source_url }) => !known.has(source_url));
  return () => {
    if (parser.source_url?.includes('closed')) {
      changeParser(parser, { last_status: 'failed' });
      // Only the errors are given here; the run-now route fills in the zero counts.
      return { errors: ['Источник закрыт: его записи видят только участники'] };
    }
    const groups = parser.default_groups.length
      ? parser.default_groups
      : [getSettings(account).active_group_id];
    // A snapshot puts one find into each of its groups, while other parsers put every find into
    // the first group alone. With three groups and four new posts, that makes 3 items for a
    // snapshot and 4 otherwise.
    const targets = parser.is_snapshot ? groups : groups.slice(0, 1);
    const found = parser.is_snapshot ? fresh.slice(0, 1) : fresh;
    for (const target_group of targets) {
      for (const { text, photos, ...source } of found) {
        const item = addItem(account, {
          ...source,
          post_text: text,
          post_attachments: photos.map((url) => ({ type: 'photo' as const, url })),
          target_group,
          include_source: parser.default_include_source,
        });
        if (parser.post_immediately) publish(account, item);
      }
    }
    changeParser(parser, { last_status: found.length ? 'success' : 'skipped' });
    return {
      parsed_count: found.length,
      created_count: found.length * targets.length,
      unchanged: found.length === 0,
    };
  };
}

/** A channel takes longer than a request is held open. */
const secondsFor = ({ parser_type }: Parser) => (parser_type === 'telegram_channel' ? 15 : 3);
/**
 * Lies between the two values of secondsFor, so the longer run is the one meant to be answered
 * before its end.
 */
const PATIENCE_SECONDS = 6;

/** Runs it to its end whatever becomes of the request; a long run is answered with "running". */
export function runParser(account: Account, parser: Parser): Promise<Outcome> {
  const finish = startRun(account, parser);
  changeParser(parser, { last_status: 'running', last_run: utcNow() });
  return new Promise((reply) => {
    const patience = setTimeout(() => reply({}), PATIENCE_SECONDS * 1000);
    // Keeps a waiting timer from holding the process open.
    patience.unref();
    later(account, secondsFor(parser), () => {
      clearTimeout(patience);
      // finish is called even after an early answer, so the items and the status are still
      // written. The second reply then has no effect, as a promise settles once.
      reply(finish());
    });
  });
}
