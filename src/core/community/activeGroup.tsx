import { createContext, type ReactNode, use, useEffect, useEffectEvent, useState } from 'react';
import { toast } from '@/core/toast';
import { getDeviceItem, setDeviceItem } from '@/platform/store/deviceStore';
import type { GroupEntry } from '@/records/settings/settings';
import { accountStorageKey } from '../session/accountSession';
import { useSettings } from '../settings/settings';
import { useStableCallbacks } from '../useStableCallbacks';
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
   * For requests that the service applies to its active community: first sends the choice made here, and holds
   * back later choices until the reply.
   */
  withActiveGroupSynced: WithActiveGroupSynced;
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
  nameIfElsewhere: (message) => message,
});

/** The active community, which all screens show and write to. */
export function useActiveGroup(): ActiveGroup {
  return use(ActiveGroupContext);
}

/** Syncs the active community between the device and the service, for one account session. */
export function ActiveGroupProvider({ children }: { children: ReactNode }) {
  const { data: settings } = useSettings();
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
      console.warn('Active community not kept on the device:', error.message);
    });
  }

  const activeGroup = findCommunity(groups, localActiveId) ?? null;
  // Its entry may have been given another form of the id meanwhile.
  const activeId = activeGroup?.group_id ?? localActiveId;
  function announce(id: string) {
    const name = findCommunity(groups, id)?.display_name;
    toast.info(name ? `Активная группа: ${name}` : 'Активная группа изменена');
  }

  const reconcile = useEffectEvent(() => {
    const decision = resolveActiveGroupReconcile({
      serverActiveId,
      localActiveId: activeId,
      pendingServerId: pendingId ?? null,
      groupIds: groups.map(({ group_id }) => group_id),
    });
    if (decision.kind === 'none') return;
    const { id } = decision;
    if (decision.kind === 'adopt-server' || decision.setLocal) {
      // The change comes from another device, or the active community was disconnected.
      if (activeId && activeId !== refusedId) announce(id);
      applyLocal(id);
    }
    if (decision.kind === 'seed-server' && id !== refusedId) persistServer(id);
  });
  const canReconcile = isRestored && pendingId === undefined;
  // biome-ignore lint/correctness/useExhaustiveDependencies: `reconcile` reads these.
  useEffect(() => {
    if (canReconcile) reconcile();
  }, [canReconcile, serverActiveId, localActiveId, groups]);

  function setActiveGroupId(id: string, { debounceMs, notify = true }: ChoiceOptions = {}) {
    applyLocal(id);
    persistServer(id, debounceMs);
    if (notify && id !== activeId) announce(id);
  }

  const { nameIfElsewhere } = useStableCallbacks({
    nameIfElsewhere(message: string, groupId: string): string {
      const group = findCommunity(groups, groupId);
      const isElsewhere = group && group !== activeGroup;
      return isElsewhere ? `${message}: ${group.display_name}` : message;
    },
  });

  return (
    <ActiveGroupContext
      value={{
        isRestored,
        // After the last community was disconnected, nothing may be published to it any more.
        activeGroupId: settings && groups.length === 0 ? null : activeId,
        activeGroup,
        groups,
        refusedId,
        setActiveGroupId,
        withActiveGroupSynced,
        nameIfElsewhere,
      }}
    >
      {children}
    </ActiveGroupContext>
  );
}
