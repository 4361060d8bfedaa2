import type { KeptForm } from '@/post/unsaved/createKeptForm';
import { type MakingParts, makingOptions } from '@/post/unsaved/makingOptions';
import { useKeptForm } from '@/post/unsaved/useKeptForm';
import type { ParserCreate } from '@/records/parsers';
import { parserMaking } from '../data/createParser';
import { bodyOf, EMPTY_PARSER, type NewParserFields } from './newParser';

export type NewParserForm = KeptForm<NewParserFields, MakingParts<ParserCreate>>;

const options = makingOptions(parserMaking, (fields: Partial<NewParserFields>) =>
  bodyOf({ ...EMPTY_PARSER, ...fields }),
);

/** What is being typed for a new parser. */
export const useNewParser = (): NewParserForm | undefined =>
  useKeptForm('parser', 'new', () => EMPTY_PARSER, options);
