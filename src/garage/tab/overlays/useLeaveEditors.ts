import { useStableCallbacks } from '@/core/useStableCallbacks';
import { useTabNavigation } from '@/navigation/TabNavigationContext';
import { NO_PREVIEWS, useGarageTabStore } from '../garageTabState';
import { editorQuestions } from './leaveQuestions';

/** Closes the editors of posts and opens the trash, neither at the cost of unsaved work. */
export function useLeaveEditors() {
  const tab = useGarageTabStore();
  const { activeTabKey, goToTab, leaveOverlays } = useTabNavigation();

  function closeEditors(then = () => {}) {
    // What lies under an open composer stays as it is.
    if (tab.getState().composer) {
      then();
      return;
    }
    editorQuestions.ask(() => {
      tab.setState({ editingItem: null, editingVkPost: null });
      then();
    });
  }

  // A notice stays while the user goes on to another tab.
  return useStableCallbacks({
    closeEditors,
    openTrashFromNotice: (isCurrent: () => boolean) =>
      leaveOverlays(() => {
        if (activeTabKey !== 'garage') goToTab('garage');
        closeEditors(() => tab.setState({ ...NO_PREVIEWS, trash: true }));
      }, isCurrent),
  });
}
