import { isDeepEqual } from '@/core/isDeepEqual';
import type { CommentGuardConfig, StopWordRule } from '@/records/settings/guard';
import { type Merge, mergeChanges } from '@/ui/form/mergeChanges';
import {
  ALLOWED_DOMAINS_MAX,
  addDomains,
  addPatterns,
  explainRefusal,
  normalizePatternKey,
  STOP_WORDS_MAX,
} from './ruleLists';

/** The form of the rules page: the rules, and the unfinished texts of its two fields. */
export type RulesForm = CommentGuardConfig & { typedWords: string; typedDomains: string };

export const toRulesForm = (config: CommentGuardConfig): RulesForm => ({
  ...config,
  typedWords: '',
  typedDomains: '',
});

export const toRules = ({ typedWords, typedDomains, ...config }: RulesForm): CommentGuardConfig =>
  config;

export const mergeRules: Merge<RulesForm> = (mine, bases, theirs) => ({
  ...mergeChanges(mine, bases, theirs, ['allowed_domains']),
  stop_words: mergeWords(
    mine.stop_words,
    bases.map(({ stop_words }) => stop_words),
    theirs.stop_words,
  ),
});

type Rules = readonly StopWordRule[];

/** Merges the words by their keys, so that one whose action was changed on both devices appears only once. */
function mergeWords(mine: Rules, bases: readonly Rules[], theirs: Rules): StopWordRule[] {
  const own = indexByKey(mine);
  const before = bases.map(indexByKey);
  const other = indexByKey(theirs);
  const kept = [...own].flatMap(([key, rule]) => {
    const isChanged = before.some((base) => !isDeepEqual(base.get(key), rule));
    return isChanged ? rule : (other.get(key) ?? []);
  });
  const added = [...other].flatMap(([key, rule]) =>
    own.has(key) || before.some((base) => base.has(key)) ? [] : rule,
  );
  return [...kept, ...added];
}

const indexByKey = (rules: Rules) =>
  new Map(rules.map((rule) => [normalizePatternKey(rule.pattern), rule]));

/**
 * Turns the texts of the fields into entries. Invalid ones stay in their field, and `refusal` explains them.
 */
export function takeTyped(form: RulesForm): { change: Partial<RulesForm>; refusal?: string } {
  const { rules, ...words } = addPatterns(form.stop_words, form.typedWords);
  const { domains, ...sites } = addDomains(form.allowed_domains, form.typedDomains);
  const [typedWords, typedDomains] = [words, sites].map(({ left }) => left.join(', '));
  const refusals = [
    typedWords && `«${typedWords}»: ${explainRefusal(words, STOP_WORDS_MAX)}`,
    typedDomains && `«${typedDomains}»: ${explainRefusal(sites, ALLOWED_DOMAINS_MAX)}`,
  ].filter(Boolean);
  return {
    change: { stop_words: rules, typedWords, allowed_domains: domains, typedDomains },
    refusal: refusals.length > 0 ? `Осталось в поле ${refusals.join('; ')}` : undefined,
  };
}
