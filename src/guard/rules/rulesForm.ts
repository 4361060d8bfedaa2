import { isDeepEqual } from '@/core/isDeepEqual';
import type { CommentGuardConfig, RuleAction, StopWordRule } from '@/records/settings/guard';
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

export const mergeRules: Merge<RulesForm> = (mine, bases, theirs) => {
  const mergeActionOf = (name: 'links_action' | 'stop_words_action' | 'flood_action') =>
    mergeAction(
      mine[name],
      bases.map((base) => base[name]),
      theirs[name],
    );
  return {
    ...mergeChanges(mine, bases, theirs, ['allowed_domains']),
    links_action: mergeActionOf('links_action'),
    stop_words_action: mergeActionOf('stop_words_action'),
    flood_action: mergeActionOf('flood_action'),
    stop_words: mergeWords(mine, bases, theirs),
  };
};

const mergeAction: Merge<RuleAction> = (mine, bases, theirs) => {
  const merged = mergeChanges(mine, bases, theirs);
  return { ...merged, ban_on_repeat: merged.ban !== null && merged.ban_on_repeat };
};

/** Merges the words by their keys, so that one whose action was changed on both devices appears only once. */
function mergeWords(
  mine: RulesForm,
  bases: readonly RulesForm[],
  theirs: RulesForm,
): StopWordRule[] {
  const own = indexByKey(mine);
  const before = bases.map(indexByKey);
  const other = indexByKey(theirs);
  const kept = [...own].flatMap(([key, rule]) => {
    const versions = before.map((base) => base.get(key));
    const their = other.get(key);
    if (!their) return versions.every((version) => isDeepEqual(version, rule)) ? [] : rule;
    // A new word begins without an action of its own.
    const known = versions.map((version) => version ?? ({ action: null } as StopWordRule));
    const merged = mergeChanges(rule, known, their);
    if (!rule.action || !their.action) return merged;
    // A word's own action begins as that of all words.
    const actions = known.map(({ action }, i) => action ?? (bases[i] ?? mine).stop_words_action);
    return { ...merged, action: mergeAction(rule.action, actions, their.action) };
  });
  const added = [...other].flatMap(([key, rule]) =>
    // Removed here, unless it was changed on the other device since.
    own.has(key) || before.some((base) => isDeepEqual(base.get(key), rule)) ? [] : rule,
  );
  return [...kept, ...added];
}

const indexByKey = ({ stop_words }: RulesForm) =>
  new Map(stop_words.map((rule) => [normalizePatternKey(rule.pattern), rule]));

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
    refusal: refusals.length > 0 ? `Не добавлено ${refusals.join('; ')}` : undefined,
  };
}
