import { useStableCallbacks } from '@/core/useStableCallbacks';
import { useTabNavigation } from '@/navigation/TabNavigationContext';
import { NO_PREVIEWS, useGarageTabStore } from '../garageTabState';
import { editorQuestions } from './leaveQuestions';

/** Closes the editors or opens the trash, after a question if there is unsaved work. */
export function useLeaveEditors() {
  const tab = useGarageTabStore();
  const { activeTabKey, goToTab, leaveOverlays } = useTabNavigation();

  function closeEditors(then = () => {}) {
    // An editor under an open composer stays open.
    if (tab.getState().composer) {
      then();
      return;
    }
    editorQuestions.ask(() => {
      tab.setState({ editingItem: null, editingVkPost: null });
      then();
    });
  }

  // The toast with the link to the trash stays while the user goes on to another tab.
  return useStableCallbacks({
    closeEditors,
    openTrashFromNotice: (isCurrent: () => boolean) =>
      leaveOverlays(() => {
        if (activeTabKey !== 'garage') goToTab('garage');
        closeEditors(() => tab.setState({ ...NO_PREVIEWS, trash: true }));
      }, isCurrent),
  });
}
