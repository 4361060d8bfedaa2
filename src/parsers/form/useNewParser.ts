/*
 * Ties the form for a new parser to a persisted draft that starts from EMPTY_PARSER.
 */
import type { PersistedForm } from '@/drafts/createPersistedForm';
import { type MakingParts, newRecordFormOptions } from '@/drafts/newRecordFormOptions';
import { usePersistedForm } from '@/drafts/usePersistedForm';
import type { ParserCreate } from '@/records/parsers';
import { parserCreateConfig } from '../data/createParser';
import { bodyOf, EMPTY_PARSER, type NewParserFields } from './newParser';

export type NewParserForm = PersistedForm<NewParserFields, MakingParts<ParserCreate>>;

/**
 * A draft may hold just some fields, so it is spread over the empty form: { name: 'A' } still gets
 * kind 'source' and is_active true.
 */
const options = newRecordFormOptions(parserCreateConfig, (fields: Partial<NewParserFields>) =>
  bodyOf({ ...EMPTY_PARSER, ...fields }),
);

/** What is being typed for a new parser. */
export const useNewParser = (): NewParserForm | undefined =>
  usePersistedForm('parser', 'new', () => EMPTY_PARSER, options);
