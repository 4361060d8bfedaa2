/*
 * Keeps an account's parsers as a list of live objects, built from its stored data. Callers edit
 * those objects and the list in place, so the code depends on getParsers giving the same list for
 * an account on every call.
 */
import type { z } from 'zod';
import { utcNow } from '@/records/idsAndTimes';
import { type Parser, ParserConfigSchema } from '@/records/parsers';
import { refuse } from '../family';
import { moveToTrash } from '../trash';
import { type Account, perAccount } from '../world';

export const getParsers = perAccount(({ data }) =>
  ((data.parsers ?? []) as z.input<typeof ParserConfigSchema>[]).map((fields) =>
    ParserConfigSchema.parse(fields),
  ),
);

export const findParser = (account: Account, id: string) =>
  getParsers(account).find((parser) => parser.id === id) ?? refuse(404, 'Парсера больше нет');

export function changeParser(parser: Parser, changes: Partial<Parser>) {
  // The time comes last, so it wins over an updated_at among the changes.
  Object.assign(parser, changes, { updated_at: utcNow() });
}

export function removeParser(account: Account, parser: Parser) {
  const all = getParsers(account);
  // The parser must come from this very list, because indexOf compares by identity.
  all.splice(all.indexOf(parser), 1);
  const { id, name, source_url, keyword } = parser;
  const entry = { id, entity_type: 'parser', name, details: source_url ?? keyword } as const;
  moveToTrash(account, entry, () => all.push(parser));
}
