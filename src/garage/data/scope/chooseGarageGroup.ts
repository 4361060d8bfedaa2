import { isTeamGarageId } from './garageScope';
import { ALL_PERSONAL_GARAGE, type GarageScopeGroup } from './garageScopeGroups';

/** What the garage shows, as last chosen; a null `id` when nothing was chosen on this device. */
export type GarageChoice = {
  id: string | null;
  /** The user's own garage is wanted: no team's garage may replace it by itself. */
  isOwnWanted?: boolean;
};

type Known = {
  /** Undefined while it is read from the device. */
  choice: GarageChoice | undefined;
  /** The user's own communities; undefined while they are loading. */
  personal: readonly GarageScopeGroup[] | undefined;
  /** The id of the active community's group; null while it is unknown. */
  activeId: string | null;
  /** The communities of teams to which the user has access. */
  teams: readonly GarageScopeGroup[];
  /** The request for `teams`. "failed" also when it takes too long to wait for. */
  teamCheck: 'running' | 'done' | 'failed';
  /** The team's community that is on screen. */
  shown?: GarageScopeGroup;
  /** The check has failed before and the user's own garage was shown instead: a late answer must not close it. */
  isSetAside?: boolean;
  /** An editor is open in the user's own garage: only he himself may close it. */
  isInUse?: boolean;
};

export type GarageView =
  /** `awaits`: the check of the team that was chosen, or of whether there is any. */
  | { kind: 'checking'; awaits?: 'team' | 'teams' }
  /** A team's garage; `isGone`: the service no longer lists it. */
  | { kind: 'team'; group: GarageScopeGroup; isGone?: boolean; store?: GarageChoice }
  /** The user's own garage with one community, or with all for a null `id`. */
  | { kind: 'own'; id: string | null; setsAside?: boolean; store?: GarageChoice };

/**
 * Decides which garage is shown. With `store` the choice on the device changes. A team's garage that can't be
 * checked stays the choice: the next start tries it again.
 */
export function chooseGarageGroup(known: Known): GarageView {
  const { choice, personal, activeId, teams, teamCheck, shown, isInUse } = known;
  if (!choice) return { kind: 'checking' };
  // An own garage without communities that nobody writes in is nothing to stay in.
  const isSetAside = known.isSetAside && (isInUse || personal?.length !== 0);

  const wantsTeam = isTeamGarageId(choice.id);
  if (wantsTeam && !isSetAside) {
    const listed = teams.find(({ id }) => id === choice.id);
    const group = listed ?? (shown?.id === choice.id ? shown : undefined);
    if (group) return { kind: 'team', group, isGone: !listed && teamCheck === 'done' };
    if (teamCheck === 'running') return { kind: 'checking', awaits: 'team' };
  }
  if (!personal || (personal.length > 0 && !activeId)) return { kind: 'checking' };

  // Somebody without communities of his own has come for those of his team.
  const takesFirstTeam =
    personal.length === 0 && !wantsTeam && !choice.isOwnWanted && !isSetAside && !isInUse;
  if (takesFirstTeam) {
    const [group] = teams;
    if (group) return { kind: 'team', group, store: { id: group.id } };
    if (teamCheck === 'running') return { kind: 'checking', awaits: 'teams' };
  }

  const showsAll = choice.id === ALL_PERSONAL_GARAGE && personal.length > 1;
  const id = showsAll ? null : findOwn(personal, activeId);
  if (teamCheck === 'failed' && wantsTeam) return { kind: 'own', id, setsAside: true };
  const isTeamLost = wantsTeam && !isSetAside;
  const store = { id: id ?? ALL_PERSONAL_GARAGE, isOwnWanted: true };
  return { kind: 'own', id, ...(isTeamLost && { store }) };
}

/** A garage that shows one community follows the app's active one, also when another device changes it. */
function findOwn(personal: readonly GarageScopeGroup[], activeId: string | null): string | null {
  const active = personal.find(({ id }) => id === activeId) ?? personal[0];
  return active?.id ?? null;
}
