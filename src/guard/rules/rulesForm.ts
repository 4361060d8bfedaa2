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

/** The rules as the page edits them, with what still stands in its two fields. */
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

/** A word is known by its key, so that one whose action changed on both sides stands there once. */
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
 * The fields' texts become entries of their lists. What can't be one stays in its field, and `refusal` says
 * what that is and why.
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
