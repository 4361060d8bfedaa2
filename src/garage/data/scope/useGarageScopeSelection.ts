import { useEffect, useState } from 'react';
import { useActiveGroup } from '@/core/community/activeGroup';
import { accountStorageKey, captureAccountSession } from '@/core/session/accountSession';
import { useSettings } from '@/core/settings/settings';
import { getDeviceItem, setDeviceItem } from '@/platform/store/deviceStore';
import { type GarageScope, PERSONAL_SCOPE } from './garageScope';
import { ALL_PERSONAL_GARAGE, type GarageScopeGroup, garageScopeGroups } from './garageScopeGroups';

export type GarageScopeSelection = {
  accountId: string;
  scope: GarageScope;
  groups: GarageScopeGroup[];
  /** None: all personal communities. */
  selectedId: string | null;
  /** The chosen community's own id. */
  groupId: string | null;
  selectGroup(id: string | null): void;
  /** The stored choice, the settings or the active community are still loading. */
  checking: boolean;
  /** The settings could not be loaded so far. Without them a post can be written all the same. */
  hasLoadFailed: boolean;
};

const PREFIX = 'personal:';

/** Which communities the garage shows, as the account last chose on this device. */
export function useGarageScopeSelection(): GarageScopeSelection {
  const { data: settings, isLoading, errorUpdateCount } = useSettings({ snapshot: true });
  const { activeGroupId, setActiveGroupId } = useActiveGroup();
  // Not from `useActiveGroup`: it may lag behind the settings, and for a moment there would seem to be none.
  const personal = settings?.groups ?? [];
  const [accountId] = useState(() => captureAccountSession().id);
  const [storageKey] = useState(() => accountStorageKey('@garage_scope'));
  const [choice, setChoice] = useState<{ id: string | null }>();

  useEffect(() => {
    getDeviceItem(storageKey)
      .catch((error: Error) => {
        console.warn('Garage: failed to restore scope:', error.message);
        return null;
      })
      .then((id) => setChoice((chosen) => chosen ?? { id }));
  }, [storageKey]);

  const groups = garageScopeGroups(personal);
  const has = (id: string | null | undefined) => groups.some((group) => group.id === id);
  const isActiveKnown = personal.length === 0 || activeGroupId !== null;
  const checking = !choice || isLoading || !settings || !isActiveKnown;

  // A garage that shows one community follows the app's active one, also when another device changes it.
  const activeId = activeGroupId && `${PREFIX}${activeGroupId}`;
  const oneId = (has(activeId) ? activeId : groups[0]?.id) ?? null;
  // With a single community there is no choice to press: a filter would hide the posts of disconnected ones.
  const showsAll = groups.length === 1 || choice?.id === ALL_PERSONAL_GARAGE;
  const selectedId = checking || showsAll ? null : oneId;

  return {
    accountId,
    scope: PERSONAL_SCOPE,
    groups,
    selectedId,
    groupId: selectedId?.slice(PREFIX.length) ?? null,
    selectGroup(id) {
      if (checking || (id !== null && !has(id))) return;
      const chosen = id ?? ALL_PERSONAL_GARAGE;
      setChoice({ id: chosen });
      setDeviceItem(storageKey, chosen).catch((error: Error) => {
        console.warn('Garage: failed to save scope:', error.message);
      });
      if (id && id !== activeId) setActiveGroupId(id.slice(PREFIX.length));
    },
    checking,
    hasLoadFailed: !settings && errorUpdateCount > 0,
  };
}
