import { useOpenVkEntity } from '@/text/useOpenVkEntity';
import { useGarageTabStore } from '../garageTabState';
import { useSteadyHandlers } from '../useSteadyHandlers';
import type { GarageActions } from './GarageActions';

const later = () => {};

/** The handlers of everything that can be pressed in the garage, and the item that is being sent. */
export function useGarageActions(): { actions: GarageActions; sendingItemId: string | null } {
  const tab = useGarageTabStore();
  const { openRef } = useOpenVkEntity();
  const actions = useSteadyHandlers<GarageActions>({
    onSendNow: later,
    onDelete: later,
    onUpdate: later,
    onPress: (editingItem) => tab.setState({ editingItem }),
    onPreview: later,
    onOpenVkPost: later,
    onOpenImage: later,
    onOpenRef: openRef,
    onLongPress: later,
    onToggleSelect: later,
    onDeleteAll: later,
    onApproveVkPost: later,
    onRejectVkPost: later,
    onOpenVkPostEditor: (editingVkPost) => tab.setState({ editingVkPost }),
    onDeleteVkPost: later,
    onCreate: later,
    onOpenTrash: () => tab.setState({ trash: true }),
  });
  return { actions, sendingItemId: null };
}
