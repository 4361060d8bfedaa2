import { isDeepEqual } from '@/core/isDeepEqual';
import type { BotConfigV2 } from '@/records/bot/bot';
import { emptyBotConfig } from '@/records/bot/botConfig';
import type { BotOption, BotScenario, BotStep } from '@/records/bot/botScenario';
import { freshId, isFreshId } from '@/records/bot/freshId';
import { mergeChanges } from '@/ui/form/mergeChanges';
import { jumpTarget } from '../bots/constructor/editBot';
import { findFirstBase, keepFirstBase } from './firstBase';

type Bot = BotConfigV2 | null;
type Entry = { id: string };

/**
 * Three-way merge of a community's bot: its greeting, each button, within a button each question, and each option of a
 * question. The revision is always that of the newest record, so that it never counts as a change.
 */
export function mergeBots(mine: Bot, bases: readonly Bot[], theirs: Bot): Bot {
  if (!mine || !theirs) {
    const isChanged = bases.some((base) => !isDeepEqual(withRev(base, 0), withRev(mine, 0)));
    return isChanged ? withRev(mine, theirs?.rev ?? mine?.rev ?? 0) : theirs;
  }
  const first = findFirstBase(bases, mine, theirs);
  const before = bases.map((base) => base ?? first ?? emptyBotConfig());
  const lists = before.map(({ scenarios }) => scenarios);
  const own = renameClashing(mine.scenarios, lists, theirs.scenarios);
  const scenarios = mergeEntries(
    withNestedLists(own),
    lists.map(withNestedLists),
    withNestedLists(theirs.scenarios),
    mergeScenario,
  );
  const merged = {
    ...mergeChanges(mine, before, theirs),
    rev: theirs.rev,
    scenarios: withJumpTargets(withoutNestedLists(scenarios), [...own, ...theirs.scenarios]),
  };
  return keepFirstBase(merged, first);
}

const withRev = (bot: Bot, rev: number): Bot => bot && { ...bot, rev };

function mergeScenario(mine: BotScenario, bases: BotScenario[], theirs: BotScenario): BotScenario {
  const lists = bases.map(({ steps }) => steps);
  const steps = mergeParts(mine.steps, lists, theirs.steps, mergeStep);
  return { ...mergeChanges(mine, bases, theirs), steps: withUniqueOptions(steps) };
}

function mergeStep(mine: BotStep, bases: BotStep[], theirs: BotStep): BotStep {
  const merged = mergeChanges(mine, bases, theirs);
  if (!mine.options || !theirs.options) return merged;
  const lists = bases.map(({ options }) => options);
  const options = mergeParts(mine.options, lists, theirs.options, mergeChanges<BotOption>);
  return { ...merged, options };
}

/** Merges questions or options. A base is missing when their button or question is new there. */
function mergeParts<T extends Entry>(
  mine: readonly T[],
  bases: readonly (readonly T[] | null | undefined)[],
  theirs: readonly T[],
  mergeEntry: (mine: T, bases: T[], theirs: T) => T,
): T[] {
  const known = bases.filter((base) => base !== null && base !== undefined);
  const own = withIds(mine, renameAddedTwice(mine, known, theirs));
  return mergeEntries(
    own,
    bases.map((base) => base ?? []),
    theirs,
    mergeEntry,
  );
}

const findById = <T extends Entry>(entries: readonly T[], id: string) =>
  entries.find((entry) => entry.id === id);

function mergeEntries<T extends Entry>(
  mine: readonly T[],
  bases: readonly (readonly T[])[],
  theirs: readonly T[],
  mergeEntry: (mine: T, bases: T[], theirs: T) => T,
): T[] {
  const isIn = (entries: readonly T[], { id }: T) => findById(entries, id) !== undefined;
  const isMoved = bases.some((base) => {
    const order = base.filter((entry) => isIn(mine, entry));
    return mine.filter((entry) => isIn(base, entry)).some(({ id }, i) => id !== order[i]?.id);
  });
  return (isMoved ? joinInOrder(mine, theirs) : joinInOrder(theirs, mine)).flatMap((entry) => {
    const [own, their] = [findById(mine, entry.id), findById(theirs, entry.id)];
    const versions = bases.map((base) => findById(base, entry.id));
    if (own && their) {
      const first = findFirstBase(versions, own, their);
      const before = versions.map((version) => version ?? first ?? ({} as T));
      return keepFirstBase(mergeEntry(own, before, their), first);
    }
    // Deleted on another device: an entry that the user has changed since stays.
    if (own) return versions.every((version) => isDeepEqual(version, own)) ? [] : own;
    // Deleted here. One that another device has added or changed since stays.
    return versions.some((version) => isDeepEqual(version, entry)) ? [] : entry;
  });
}

/** All entries in the order of the first list; those of the second one follow the same neighbour as there. */
function joinInOrder<T extends Entry>(first: readonly T[], second: readonly T[]): T[] {
  const joined = [...first];
  for (const [index, entry] of second.entries()) {
    if (findById(joined, entry.id)) continue;
    const before = second[index - 1]?.id;
    joined.splice(joined.findIndex(({ id }) => id === before) + 1, 0, entry);
  }
  return joined;
}

/**
 * New ids for added entries whose id another device has given to an entry of its own. This happens with app versions
 * that number their ids.
 */
function renameAddedTwice<T extends Entry>(
  mine: readonly T[],
  bases: readonly (readonly T[])[],
  theirs: readonly T[],
): Map<string, string> {
  // The button or question is new on both devices: what it has is the same on each.
  if (bases.length === 0) return new Map();
  const added = mine.filter(({ id }) => !bases.some((base) => findById(base, id)));
  const clashing = added.filter((entry) => {
    const other = findById(theirs, entry.id);
    return other && !isFreshId(entry.id) && !isDeepEqual(other, entry);
  });
  return new Map(clashing.map(({ id }) => [id, freshId(id.replace(/_\d+$/, ''))]));
}

const withIds = <T extends Entry>(entries: readonly T[], ids: Map<string, string>): T[] =>
  entries.map((entry) => ({ ...entry, id: ids.get(entry.id) ?? entry.id }));

function renameClashing(
  mine: BotScenario[],
  bases: readonly BotScenario[][],
  theirs: readonly BotScenario[],
): BotScenario[] {
  // A bot can have only one advertising request.
  const isNoAd = ({ template }: BotScenario) => template !== 'ad';
  const ids = renameAddedTwice(mine.filter(isNoAd), bases, theirs);
  if (ids.size === 0) return mine;
  return mapOptions(withIds(mine, ids), (option) => {
    const id = ids.get(jumpTarget(option) ?? '');
    // biome-ignore lint/suspicious/noThenProperty: the service's name; the value is never awaited
    return id ? { ...option, then: { scenario: id } } : option;
  });
}

const mapOptions = (scenarios: BotScenario[], change: (option: BotOption) => BotOption) =>
  scenarios.map((scenario) => ({
    ...scenario,
    steps: scenario.steps.map((step) => ({
      ...step,
      options: step.options?.map(change) ?? null,
    })),
  }));

function withUniqueOptions(steps: BotStep[]): BotStep[] {
  const seen = new Set<string>();
  return steps.map((step) => ({
    ...step,
    options:
      step.options?.map((option) => {
        const id = seen.has(option.id) ? freshId('o') : option.id;
        seen.add(id);
        return { ...option, id };
      }) ?? null,
  }));
}

type Jump = { scenario: string; list?: BotScenario };

/**
 * Puts each nested list into the options that lead to it. For the merge a change in the list is then one of the option,
 * of its question and of its button too, so that none of them goes when another device has deleted it.
 */
function withNestedLists(scenarios: readonly BotScenario[]): BotScenario[] {
  const filled = new Map<string, BotScenario | undefined>();
  const fill = (scenario: BotScenario): BotScenario | undefined => {
    if (filled.has(scenario.id)) return filled.get(scenario.id);
    // Until it is filled: lists that lead to each other would never end.
    filled.set(scenario.id, undefined);
    const [result] = mapOptions([scenario], (option) => {
      const target = findById(scenarios, jumpTarget(option) ?? '');
      const list = target && fill(target);
      if (!list) return option;
      // biome-ignore lint/suspicious/noThenProperty: the service's name; the value is never awaited
      return { ...option, then: { ...(option.then as Jump), list } };
    });
    filled.set(scenario.id, result);
    return result;
  };
  return scenarios.map((scenario) => fill(scenario) ?? scenario);
}

const withoutNestedLists = (scenarios: BotScenario[]) =>
  mapOptions(scenarios, (option) => {
    if (!jumpTarget(option)) return option;
    const { list: _, ...jump } = option.then as Jump;
    // biome-ignore lint/suspicious/noThenProperty: the service's name; the value is never awaited
    return { ...option, then: jump };
  });

/** Brings back nested lists that one device has deleted while the other one has added a way to them. */
function withJumpTargets(scenarios: BotScenario[], all: readonly BotScenario[]): BotScenario[] {
  const targets = scenarios.flatMap(({ steps }) =>
    steps.flatMap(({ options }) => (options ?? []).map(jumpTarget)),
  );
  const missing = all.find(({ id }) => targets.includes(id) && !findById(scenarios, id));
  return missing ? withJumpTargets([...scenarios, missing], all) : scenarios;
}
