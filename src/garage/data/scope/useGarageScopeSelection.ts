import { useEffect, useEffectEvent, useState, useSyncExternalStore } from 'react';
import { useActiveGroup } from '@/core/community/activeGroup';
import { logFailure } from '@/core/errors/localLog';
import { captureAccountSession } from '@/core/session/accountSession';
import { useSettings } from '@/core/settings/settings';
import { toast } from '@/core/toast';
import { forgetOwnGarage } from '@/navigation/navigationEvents';
import {
  captureSharedGarageLease,
  isSharedGarageLeaseCurrent,
  subscribeSharedGarageAccess,
} from '../team/sharedGarageAccess';
import { chooseGarageGroup, type GarageChoice } from './chooseGarageGroup';
import type { GarageScope } from './garageScope';
import {
  ALL_PERSONAL_GARAGE,
  type GarageScopeGroup,
  garageGroupScope,
  garageScopeGroups,
  getPersonalGroupId,
  toPersonalId,
} from './garageScopeGroups';
import { getGarageChoiceKey, readGarageChoice, storeGarageChoice } from './storedGarageChoice';
import type { TeamAccess } from './useTeamAccess';

export type GarageScopeSelection = {
  accountId: string;
  scope: GarageScope;
  groups: GarageScopeGroup[];
  /** None: all personal communities. */
  selectedId: string | null;
  /** The only community of one's own garage whose posts are shown. */
  groupId: string | null;
  selectGroup(id: string | null): void;
  /** The stored choice, the settings or the active community are still loading. */
  checking: boolean;
  /** The team's garage that was chosen is still being checked: nothing can be shown yet. */
  awaitsTeam: boolean;
  /** The settings could not be loaded so far. Without them a post can be written all the same. */
  hasLoadFailed: boolean;
  /** The service no longer lists the team's garage on screen; "silent" when it has switched off all teams. */
  goneReason?: 'focus' | 'silent';
  /** The user has no community of his own. */
  lacksOwn: boolean;
  /** As its owner or as an editor. */
  isInTeam: boolean;
  invitedTo: TeamAccess['invitedTo'];
  /** The communities of teams can still be missing from `groups`. */
  lacksTeams: boolean;
  checkTeams: TeamAccess['check'];
  hadTeams: TeamAccess['hadTeams'];
};

/** How long the garage waits for the check of the teams, which is repeated meanwhile, before it shows the user's own posts. */
const MAX_WAIT_MS = 5000;

/** Which communities the garage shows, as the account last chose on this device. */
export function useGarageScopeSelection(
  teamAccess: TeamAccess,
  isInUse: boolean,
): GarageScopeSelection {
  const { metadata, isError } = teamAccess;
  const { data: settings, errorUpdateCount } = useSettings({ snapshot: true });
  const { activeGroupId, setActiveGroupId } = useActiveGroup();
  const [accountId] = useState(() => captureAccountSession().id);
  const [storageKey] = useState(getGarageChoiceKey);
  const [choice, setChoice] = useState<GarageChoice>();
  const [setAside, putAside] = useState<GarageChoice>();
  const [shownTeam, setShownTeam] = useState<GarageScopeGroup>();
  const [isSlow, setIsSlow] = useState(false);

  useEffect(() => {
    void readGarageChoice(storageKey).then((id) => setChoice((chosen) => chosen ?? { id }));
  }, [storageKey]);

  function choose(next: GarageChoice) {
    setChoice(next);
    storeGarageChoice(storageKey, next.id ?? ALL_PERSONAL_GARAGE).catch((error: Error) => {
      logFailure('Garage: failed to save scope:', error);
    });
  }

  // Not from `useActiveGroup`: it may lag behind the settings, and for a moment there would seem to be none.
  const all = garageScopeGroups(settings?.groups ?? [], metadata?.communities);
  const closedIds = useClosedIds([...all, ...(shownTeam ? [shownTeam] : [])]);
  const groups = all.filter(({ id }) => !closedIds.includes(id));
  const personal = groups.filter((group) => group.personal);
  const activeId = activeGroupId && toPersonalId(activeGroupId);

  const view = chooseGarageGroup({
    choice,
    personal: settings && personal,
    activeId,
    teams: groups.filter((group) => !group.personal),
    teamCheck: metadata ? (isError ? 'failed' : 'done') : isSlow ? 'failed' : 'running',
    shown: shownTeam && !closedIds.includes(shownTeam.id) ? shownTeam : undefined,
    isInUse,
    isSetAside: setAside !== undefined && setAside === choice,
  });
  const team = view.kind === 'team' ? view.group : undefined;
  if (team?.team !== shownTeam?.team) setShownTeam(team);

  const awaited = view.kind === 'checking' ? view.awaits : undefined;
  useEffect(() => {
    if (!awaited) return;
    const timer = setTimeout(() => setIsSlow(true), MAX_WAIT_MS);
    return () => clearTimeout(timer);
  }, [awaited]);

  const stored = view.kind === 'checking' ? undefined : view.store;
  const storedId = stored?.id;
  const storeNow = useEffectEvent(() => stored && choose(stored));
  useEffect(() => {
    if (storedId) storeNow();
  }, [storedId]);

  const setsAside = view.kind === 'own' && view.setsAside === true;
  useEffect(() => {
    if (!setsAside) return;
    putAside(choice);
    toast.info(
      'Не получилось проверить доступ к группе команды. Открыт ваш Гараж',
      undefined,
      6000,
    );
  }, [setsAside, choice]);

  const checking = view.kind === 'checking';
  const ownId = view.kind === 'own' ? view.id : null;
  return {
    accountId,
    scope: garageGroupScope(team),
    groups,
    selectedId: team?.id ?? ownId,
    // With a single community a filter would hide the posts of disconnected ones.
    groupId: personal.length > 1 && ownId ? getPersonalGroupId(ownId) : null,
    selectGroup(id) {
      const group = groups.find((each) => each.id === id);
      if (checking || (id !== null && !group)) return;
      // This choice is newer.
      forgetOwnGarage();
      choose({ id: id ?? ALL_PERSONAL_GARAGE, isOwnWanted: id === null });
      if (id && group?.personal && id !== activeId) {
        setActiveGroupId(getPersonalGroupId(id));
      }
    },
    checking,
    awaitsTeam: awaited === 'team',
    hasLoadFailed: !settings && errorUpdateCount > 0,
    lacksOwn: settings !== undefined && personal.length === 0,
    isInTeam: (metadata?.workspaces.length ?? 0) > 0,
    invitedTo: teamAccess.invitedTo,
    lacksTeams: !metadata,
    checkTeams: teamAccess.check,
    hadTeams: teamAccess.hadTeams,
    ...(view.kind === 'team' &&
      view.isGone && { goneReason: metadata?.enabled === false ? 'silent' : 'focus' }),
  };
}

/** Those of the groups whose team has withdrawn the access. */
function useClosedIds(groups: readonly GarageScopeGroup[]): string[] {
  const closed = useSyncExternalStore(subscribeSharedGarageAccess, () =>
    groups
      .filter(
        ({ id, personal }) =>
          !personal && !isSharedGarageLeaseCurrent(captureSharedGarageLease(id)),
      )
      .map(({ id }) => id)
      .join(' '),
  );
  return closed.split(' ');
}
