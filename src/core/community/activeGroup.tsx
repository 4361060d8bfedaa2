import {
  createContext,
  type ReactNode,
  use,
  useEffect,
  useEffectEvent,
  useRef,
  useState,
} from 'react';
import { logFailure } from '@/core/errors/localLog';
import { toast } from '@/core/toast';
import { getDeviceItem, setDeviceItem } from '@/platform/store/deviceStore';
import type { GroupEntry } from '@/records/settings/settings';
import { accountStorageKey } from '../session/accountSession';
import { isFromService, isOfThisRun, useSettings } from '../settings/settings';
import { useStableCallbacks } from '../useStableCallbacks';
import { atWork } from './atWork';
import { findCommunity } from './communityIds';
import { restoreCommunityNumbers } from './communityNumbers';
import { resolveActiveGroupReconcile } from './resolveActiveGroupReconcile';
import { useActiveGroupPersistence, type WithActiveGroupSynced } from './useActiveGroupPersistence';

type ChoiceOptions = { debounceMs?: number; notify?: boolean };

type ActiveGroup = {
  /** False until the choice that this device has stored is read. */
  isRestored: boolean;
  activeGroupId: string | null;
  activeGroup: GroupEntry | null;
  groups: GroupEntry[];
  /** The last choice, if the service has refused it and another community is active again. */
  refusedId: string | undefined;
  /** Changes the active community here at once and on the service afterwards; `debounceMs` delays that request. */
  setActiveGroupId: (id: string, options?: ChoiceOptions) => void;
  /**
   * For requests that the service applies to its active community: first makes it the one that is shown here, and holds
   * back later choices until the reply.
   */
  withActiveGroupSynced: WithActiveGroupSynced;
  /** Whether another community is on screen by now. Also works for a screen that is gone. */
  isElsewhere: (groupId: string) => boolean;
  /** Adds a community's name to a message, if another one is on screen by now. Also works for a screen that is gone. */
  nameIfElsewhere: (message: string, groupId: string) => string;
};

const NO_GROUPS: GroupEntry[] = [];

const ActiveGroupContext = createContext<ActiveGroup>({
  isRestored: false,
  activeGroupId: null,
  activeGroup: null,
  groups: NO_GROUPS,
  refusedId: undefined,
  setActiveGroupId: () => {},
  withActiveGroupSynced: (send) => send(),
  isElsewhere: () => false,
  nameIfElsewhere: (message) => message,
});

/** The active community, which all screens show and write to. */
export function useActiveGroup(): ActiveGroup {
  return use(ActiveGroupContext);
}

type KeeperProps = {
  /** While false, everything inside follows the active community. */
  isInUse?: boolean;
  /** Another number when the same thing is opened anew, for the community that is active by then. */
  opening?: number;
  children: ReactNode;
};

/**
 * For what is opened for the active community: an editor, a question, a selection. As long as it is in use, nothing
 * inside notices that another device, a push or another tab makes another community the active one. A choice made
 * inside counts inside too.
 */
export function KeepActiveGroup({ isInUse = true, opening, children }: KeeperProps) {
  const active = useActiveGroup();
  const [keptId, keep] = useState(active.activeGroupId);
  const [lastOpening, setLastOpening] = useState(opening);
  const isOpenedAnew = opening !== lastOpening;
  if (isOpenedAnew) setLastOpening(opening);
  const isFollowing = !isInUse || isOpenedAnew || !keptId || !active.activeGroupId;
  if (isFollowing && keptId !== active.activeGroupId) keep(active.activeGroupId);
  const activeGroup = findCommunity(active.groups, keptId) ?? null;
  return (
    <ActiveGroupContext
      value={{
        ...active,
        activeGroupId: activeGroup?.group_id ?? keptId,
        activeGroup,
        setActiveGroupId(id, options) {
          keep(id);
          active.setActiveGroupId(id, options);
        },
      }}
    >
      {children}
    </ActiveGroupContext>
  );
}

/** Syncs the active community between the device and the service, for one account session. */
export function ActiveGroupProvider({ children }: { children: ReactNode }) {
  const query = useSettings();
  const { data: settings } = query;
  const groups = settings?.groups ?? NO_GROUPS;
  const serverActiveId = settings?.active_group_id ?? null;
  const [key] = useState(() => accountStorageKey('@active_group_id'));
  const [localActiveId, setLocalActiveId] = useState<string | null>(null);
  const [isRestored, setIsRestored] = useState(false);
  const { pendingId, refusedId, persistServer, withActiveGroupSynced } =
    useActiveGroupPersistence();

  useEffect(() => {
    Promise.all([getDeviceItem(key).catch(() => null), restoreCommunityNumbers()]).then(([id]) => {
      setLocalActiveId((chosen) => chosen ?? id);
      setIsRestored(true);
    });
  }, [key]);

  function applyLocal(id: string) {
    setLocalActiveId(id);
    setDeviceItem(key, id).catch((error: Error) => {
      logFailure('Active community not kept on the device:', error);
    });
  }

  const activeGroup = findCommunity(groups, localActiveId) ?? null;
  // Its entry may have been given another form of the id meanwhile.
  const activeId = activeGroup?.group_id ?? localActiveId;
  function announce(id: string) {
    const name = findCommunity(groups, id)?.display_name;
    toast.info(name ? `Активная группа: ${name}` : 'Активная группа изменена');
  }

  const decision = resolveActiveGroupReconcile({
    serverActiveId,
    localActiveId: activeId,
    pendingServerId: pendingId ?? null,
    groupIds: groups.map(({ group_id }) => group_id),
  });
  /** The community on screen, if another device has chosen another one. */
  const heldId = decision.kind === 'adopt-server' ? activeGroup?.group_id : undefined;
  // The phone keeps its copy of the settings later than the choice, and must not take that back.
  const isNewer = activeGroup ? isFromService(query) : isOfThisRun(query);
  const canReconcile = isRestored && pendingId === undefined && isNewer;
  const isAtWork = useRef(false);
  const reconcile = useEffectEvent((isNow = isAtWork.current) => {
    isAtWork.current = isNow;
    if (!canReconcile || decision.kind === 'none') return;
    // It waits until the user comes to something new, unless his own choice was refused.
    if (isNow && heldId && heldId !== refusedId) return;
    const { id } = decision;
    if (decision.kind === 'adopt-server' || decision.setLocal) {
      // The change comes from another device, or the active community was disconnected.
      if (activeId && activeId !== refusedId) announce(id);
      applyLocal(id);
    }
    if (decision.kind === 'seed-server' && id !== refusedId) persistServer(id);
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: `reconcile` reads these.
  useEffect(() => reconcile(), [canReconcile, serverActiveId, localActiveId, groups]);
  useEffect(() => atWork.listen((isNow) => reconcile(isNow)), []);

  function setActiveGroupId(id: string, { debounceMs, notify = true }: ChoiceOptions = {}) {
    applyLocal(id);
    persistServer(id, debounceMs);
    if (notify && id !== activeId) announce(id);
  }

  // After the last community was disconnected, nothing may be published to it any more.
  const shownId = settings && groups.length === 0 ? null : activeId;
  const { getShownId, isElsewhere, nameIfElsewhere } = useStableCallbacks({
    getShownId: () => shownId,
    isElsewhere(groupId: string): boolean {
      const group = findCommunity(groups, groupId);
      return group !== undefined && group !== activeGroup;
    },
    nameIfElsewhere: (message: string, groupId: string): string =>
      isElsewhere(groupId)
        ? `${message}: ${findCommunity(groups, groupId)?.display_name}`
        : message,
  });

  return (
    <ActiveGroupContext
      value={{
        isRestored,
        activeGroupId: shownId,
        activeGroup,
        groups,
        refusedId,
        setActiveGroupId,
        withActiveGroupSynced: (send) => withActiveGroupSynced(send, shownId, getShownId),
        isElsewhere,
        nameIfElsewhere,
      }}
    >
      {children}
    </ActiveGroupContext>
  );
}
