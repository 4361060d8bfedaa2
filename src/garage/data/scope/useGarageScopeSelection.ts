import { useEffect, useEffectEvent, useState } from 'react';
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
  /** The choice cannot be trusted yet. */
  checking: boolean;
  /** Without a connection the communities may not come for long; a post can be written all the same. */
  isOutOfReach: boolean;
};

const PREFIX = 'personal:';

/** Which communities the garage shows, as the account last chose on this device. */
export function useGarageScopeSelection(): GarageScopeSelection {
  const { data: settings, isLoading, errorUpdateCount } = useSettings({ snapshot: true });
  const { activeGroupId, setActiveGroupId } = useActiveGroup();
  // Of the same record as what decides whether they are known: no moment without communities may count.
  const personal = settings?.groups ?? [];
  const [accountId] = useState(() => captureAccountSession().id);
  const [storageKey] = useState(() => accountStorageKey('@garage_scope'));
  const [choice, setChoice] = useState<{ id: string | null }>();
  const [followedId, setFollowedId] = useState<string | null>(null);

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

  const activeId = activeGroupId && `${PREFIX}${activeGroupId}`;
  const fallbackId = (has(activeId) ? activeId : groups[0]?.id) ?? ALL_PERSONAL_GARAGE;
  const chosenId = choice?.id === ALL_PERSONAL_GARAGE || has(choice?.id) ? choice?.id : fallbackId;
  const shownId = checking ? null : (chosenId ?? fallbackId);
  const isOne = shownId !== null && shownId !== ALL_PERSONAL_GARAGE;

  function persist(id: string) {
    setChoice({ id });
    setDeviceItem(storageKey, id).catch((error: Error) => {
      console.warn('Garage: failed to save scope:', error.message);
    });
  }

  // The app's active community and the garage's single one are the same, whichever was changed last.
  const follow = useEffectEvent(() => {
    if (!shownId) return;
    if (shownId !== choice?.id) persist(shownId);
    if (!isOne) setFollowedId(null);
    else if (shownId !== followedId) {
      setFollowedId(shownId);
      if (shownId !== activeId) setActiveGroupId(shownId.slice(PREFIX.length));
    } else if (activeId && activeId !== shownId && has(activeId)) {
      persist(activeId);
    }
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: these are the two sides that move.
  useEffect(() => follow(), [shownId, activeId]);

  return {
    accountId,
    scope: PERSONAL_SCOPE,
    groups,
    selectedId: isOne ? shownId : null,
    groupId: isOne ? shownId.slice(PREFIX.length) : null,
    selectGroup(id) {
      if (checking || (id !== null && !has(id))) return;
      persist(id ?? ALL_PERSONAL_GARAGE);
    },
    checking,
    isOutOfReach: !settings && errorUpdateCount > 0,
  };
}
