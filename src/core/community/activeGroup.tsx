import { createContext, type ReactNode, use, useEffect, useState } from 'react';
import { getDeviceItem, setDeviceItem } from '@/platform/store/deviceStore';
import type { GroupEntry } from '@/records/settings/settings';
import { accountStorageKey } from '../session/accountSession';
import { useSettings } from '../settings/settings';
import type { SaveOptions } from './ActiveGroupSaver';
import { resolveActiveGroupReconcile } from './resolveActiveGroupReconcile';
import { useActiveGroupPersistence } from './useActiveGroupPersistence';

type ChoiceOptions = SaveOptions & { notify?: boolean };

type ActiveGroup = {
  activeGroupId: string | null;
  activeGroup: GroupEntry | null;
  /** The connected communities. */
  groups: GroupEntry[];
  /** Chooses at once on this device; `debounceMs` keeps a burst of choices to one request. */
  setActiveGroupId: (id: string, options?: ChoiceOptions) => void;
};

const NO_GROUPS: GroupEntry[] = [];

const ActiveGroupContext = createContext<ActiveGroup>({
  activeGroupId: null,
  activeGroup: null,
  groups: NO_GROUPS,
  setActiveGroupId: () => {},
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
  const saver = useActiveGroupPersistence(serverActiveId, applyLocal);

  function applyLocal(id: string | null) {
    setLocalActiveId(id);
    if (!id) return;
    setDeviceItem(key, id).catch((error: Error) => {
      console.warn('ActiveGroup: failed to persist selection locally:', error.message);
    });
  }

  useEffect(() => {
    getDeviceItem(key)
      .catch(() => null)
      .then((id) => {
        setLocalActiveId((chosen) => chosen ?? id);
        setIsKeyRead(true);
      });
  }, [key]);

  useEffect(() => {
    if (!isKeyRead || saver.pending) return;
    const decision = resolveActiveGroupReconcile({
      serverActiveId,
      localActiveId,
      pendingServerId: saver.pending,
      groupIds: groups.map(({ group_id }) => group_id),
    });
    if (decision.kind === 'adopt-server') {
      saver.confirm(decision.id);
      saver.applyLocal(decision.id);
    } else if (decision.kind === 'seed-server') {
      if (decision.setLocal) saver.applyLocal(decision.id);
      saver.seed(decision.id);
    } else if (serverActiveId && serverActiveId === localActiveId) {
      saver.confirm(serverActiveId);
    }
  }, [isKeyRead, serverActiveId, localActiveId, groups, saver]);

  function setActiveGroupId(id: string, { notify = true, ...options }: ChoiceOptions = {}) {
    const isNew = id !== localActiveId;
    applyLocal(id);
    saver.persistServer(id, options, notify && isNew);
  }

  const activeGroup = groups.find(({ group_id }) => group_id === localActiveId) ?? null;
  return (
    <ActiveGroupContext
      value={{ activeGroupId: localActiveId, activeGroup, groups, setActiveGroupId }}
    >
      {children}
    </ActiveGroupContext>
  );
}
