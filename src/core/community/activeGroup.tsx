import { createContext, type ReactNode, use, useEffect, useEffectEvent, useState } from 'react';
import { toast } from '@/core/toast';
import { getDeviceItem, setDeviceItem } from '@/platform/store/deviceStore';
import type { GroupEntry } from '@/records/settings/settings';
import { accountStorageKey } from '../session/accountSession';
import { useSettings } from '../settings/settings';
import { resolveActiveGroupReconcile } from './resolveActiveGroupReconcile';
import { useActiveGroupPersistence, type WithActiveGroupSynced } from './useActiveGroupPersistence';

type ChoiceOptions = { debounceMs?: number; notify?: boolean };

type ActiveGroup = {
  activeGroupId: string | null;
  activeGroup: GroupEntry | null;
  /** The connected communities. */
  groups: GroupEntry[];
  /** Chooses at once on this device; `debounceMs` keeps a burst of choices to one request. */
  setActiveGroupId: (id: string, options?: ChoiceOptions) => void;
  /** Sends what leaves the community to the service: it gets the choice before it, and none made later. */
  withActiveGroupSynced: WithActiveGroupSynced;
};

const NO_GROUPS: GroupEntry[] = [];

const ActiveGroupContext = createContext<ActiveGroup>({
  activeGroupId: null,
  activeGroup: null,
  groups: NO_GROUPS,
  setActiveGroupId: () => {},
  withActiveGroupSynced: (send) => send(),
});

/** The community that every screen works on. */
export function useActiveGroup(): ActiveGroup {
  return use(ActiveGroupContext);
}

/** Keeps the choice on the device and the one on the service in step, for one account session. */
export function ActiveGroupProvider({ children }: { children: ReactNode }) {
  const { data: settings } = useSettings();
  const groups = settings?.groups ?? NO_GROUPS;
  const serverActiveId = settings?.active_group_id ?? null;
  const [key] = useState(() => accountStorageKey('@active_group_id'));
  const [localActiveId, setLocalActiveId] = useState<string | null>(null);
  const [isKeyRead, setIsKeyRead] = useState(false);
  const {
    pendingId,
    refusedId,
    persistServer,
    underChoice: withActiveGroupSynced,
  } = useActiveGroupPersistence();

  useEffect(() => {
    getDeviceItem(key)
      .catch(() => null)
      .then((id) => {
        setLocalActiveId((chosen) => chosen ?? id);
        setIsKeyRead(true);
      });
  }, [key]);

  function applyLocal(id: string) {
    setLocalActiveId(id);
    setDeviceItem(key, id).catch((error: Error) => {
      console.warn('Active community not kept on the device:', error.message);
    });
  }

  const groupOf = (id: string | null) => groups.find(({ group_id }) => group_id === id);
  const reconcile = useEffectEvent(() => {
    const decision = resolveActiveGroupReconcile({
      serverActiveId,
      localActiveId,
      pendingServerId: pendingId ?? null,
      groupIds: groups.map(({ group_id }) => group_id),
    });
    if (decision.kind === 'none') return;
    const { id } = decision;
    if (decision.kind === 'adopt-server' || decision.setLocal) {
      // Nobody here has chosen it: another device has, or the community is no longer connected.
      if (localActiveId && localActiveId !== refusedId) announce(id);
      applyLocal(id);
    }
    if (decision.kind === 'seed-server' && id !== refusedId) persistServer(id);
  });
  const isAtRest = isKeyRead && pendingId === undefined;
  // biome-ignore lint/correctness/useExhaustiveDependencies: these are what it decides by.
  useEffect(() => {
    if (isAtRest) reconcile();
  }, [isAtRest, serverActiveId, localActiveId, groups]);

  function setActiveGroupId(id: string, { debounceMs, notify = true }: ChoiceOptions = {}) {
    applyLocal(id);
    persistServer(id, debounceMs);
    if (notify && id !== localActiveId) announce(id);
  }

  function announce(id: string) {
    const name = groupOf(id)?.display_name;
    toast.info(name ? `Активная группа: ${name}` : 'Активная группа изменена');
  }

  return (
    <ActiveGroupContext
      value={{
        // Once the last community is disconnected, nothing may be done in its name.
        activeGroupId: settings && groups.length === 0 ? null : localActiveId,
        activeGroup: groupOf(localActiveId) ?? null,
        groups,
        setActiveGroupId,
        withActiveGroupSynced: withActiveGroupSynced,
      }}
    >
      {children}
    </ActiveGroupContext>
  );
}
