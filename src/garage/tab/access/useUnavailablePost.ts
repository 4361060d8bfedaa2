import { useEffect, useEffectEvent, useState } from 'react';
import { toast } from '@/core/toast';
import { orphanedEditsFound } from '@/editor/session/unsavedEdits';
import { useSharedGarageLease } from '@/garage/data/team/SharedGarageLeaseContext';
import {
  type SharedGarageEvent,
  subscribeSharedGarageEvents,
} from '@/garage/data/team/sharedGarageAccess';
import { leaseKey } from '@/garage/data/team/sharedGarageLease';
import { useGarageTabStore } from '../garageTabState';

/** Closes the editor of a team's post that somebody has deleted. Its unsaved edits are offered as a new post. */
export function useUnavailablePost() {
  const tab = useGarageTabStore();
  const lease = useSharedGarageLease();
  const [closed, setClosed] = useState<SharedGarageEvent>();

  const handle = useEffectEvent((event: SharedGarageEvent) => {
    if (event.type !== 'content-unavailable' || !lease) return;
    if (leaseKey(event.lease) !== leaseKey(lease)) return;
    const { itemId, detail } = event;
    const isGone = (id: string | undefined) =>
      id !== undefined && (itemId === undefined || id === itemId);
    const { editingItem, previewItem, composer } = tab.getState();
    const gone = {
      ...(isGone(editingItem?.id) && { editingItem: null }),
      ...(isGone(previewItem?.id) && { previewItem: null }),
      ...(isGone(composer?.savedId) && { composer: null }),
    };
    const isShown = Object.keys(gone).length > 0;
    if (isShown || detail) toast.error(detail ?? 'Запись недоступна');
    if (!isShown) return;
    tab.setState(gone);
    setClosed(event);
  });
  useEffect(() => subscribeSharedGarageEvents((event) => handle(event)), []);

  // In an effect, for by then the closed editor has stored its edits on the device.
  useEffect(() => {
    if (closed) orphanedEditsFound.fire();
  }, [closed]);
}
