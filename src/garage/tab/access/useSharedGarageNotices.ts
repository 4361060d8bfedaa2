import { useEffect, useEffectEvent, useState } from 'react';
import { quoteName } from '@/core/community/communityNames';
import { toast } from '@/core/toast';
import { copyOwnText } from '@/drafts/copyOwnText';
import type { GarageScopeGroup } from '@/garage/data/scope/garageScopeGroups';
import {
  type SharedGarageEvent,
  subscribeSharedGarageEvents,
} from '@/garage/data/team/sharedGarageAccess';
import { leaseKey, type SharedGarageLease } from '@/garage/data/team/sharedGarageLease';

/** Tells that the access to a team's garage has ended, and hands the user the text that he was writing there. */
export type GarageAccessNotice = {
  id: number;
  ownText: string;
  copy?: 'running' | 'done' | 'failed';
};

/**
 * The notice about the garage on screen; other answers of the team's service are told as toasts. `groups` names the
 * garages that the user has left while something was under way there.
 */
export function useSharedGarageNotices(
  lease: SharedGarageLease | null,
  groups: readonly GarageScopeGroup[],
) {
  const [notice, setNotice] = useState<GarageAccessNotice | null>(null);

  async function copy({ id, ownText }: GarageAccessNotice) {
    const result = await copyOwnText(ownText).then(
      () => 'done' as const,
      () => 'failed' as const,
    );
    // The sheet may be closed by now, or show a newer notice.
    setNotice((shown) => (shown?.id === id ? { ...shown, copy: result } : shown));
  }

  const handle = useEffectEvent((event: SharedGarageEvent) => {
    const { type, id, ownText, detail } = event;
    if (!lease || leaseKey(event.lease) !== leaseKey(lease)) {
      const left = groups.find((group) => group.id === event.lease.scopeKey);
      if (detail) toast.error(left ? `Гараж ${quoteName(left.name)}. ${detail}` : detail);
      return;
    }
    if (type === 'detail') toast.error(detail ?? 'Не удалось выполнить действие');
    if (type !== 'revoke' && type !== 'fallback') return;
    if (!ownText && (type === 'fallback' || event.reason === 'focus')) return;
    const next: GarageAccessNotice = { id, ownText, ...(ownText && { copy: 'running' }) };
    setNotice(next);
    if (ownText) void copy(next);
  });
  useEffect(() => subscribeSharedGarageEvents((event) => handle(event)), []);

  return {
    notice,
    onClose: () => setNotice(null),
    onCopy: () => notice && void copy(notice),
  };
}
