/*
 * Shows the VK post held as `editingVkPost` and picks its editor by source: a suggested post gets
 * its own editor, any other the detail view, which is read-only unless the post is postponed and
 * the user may manage the queues. A finished move goes through `onMoved`, which swaps this layer
 * for the editor of the new garage item by way of the tab state.
 */
import { toast } from '@/core/toast';
import { useGarageEnv } from '@/garage/data/scope/useGarageEnv';
import type { MovedPost } from '@/garage/data/vkQueue/moveToGarage';
import { LeaveQuestionsProvider } from '@/navigation/leaveQuestion';
import { type QueuedVkPost, vkPostId } from '@/records/posts/vkQueue';
import { OpenedPage } from '@/ui/layout/OpenedPage';
import type { GarageActions } from '../actions/GarageActions';
import { useGarageTab, useGarageTabStore } from '../garageTabState';
import { successToast } from '../vkPosts/moveTexts';
import { SuggestedPostEditor } from '../vkPosts/SuggestedPostEditor';
import { VkPostDetail } from '../vkPosts/VkPostDetail';
import { editorQuestions } from './leaveQuestions';

type Props = { actions: GarageActions };

/** The editor of a post that waits in VK, over the garage. */
export function VkPostEditorLayer({ actions }: Props) {
  const post = useGarageTab((state) => state.editingVkPost);
  // The key below joins source and post id, so another post gets a fresh editor instead of the
  // state of the last one.
  if (!post) return null;
  return (
    <LeaveQuestionsProvider value={editorQuestions}>
      <OpenedPage>
        <VkPostEditor key={`${post.source} ${vkPostId(post)}`} post={post} actions={actions} />
      </OpenedPage>
    </LeaveQuestionsProvider>
  );
}

function VkPostEditor({ post, actions }: Props & { post: QueuedVkPost }) {
  const tab = useGarageTabStore();
  const { canManageVkQueues } = useGarageEnv();
  // By the time of a late reply another post can be open, which must stay open.
  const close = () =>
    tab.setState(({ editingVkPost }) => (editingVkPost === post ? { editingVkPost: null } : {}));

  function onMoved({ item, isVideoLinkOnly }: MovedPost) {
    close();
    // A reply without an item opens no editor, but the toast still confirms the move.
    if (item) tab.setState({ editingItem: item });
    toast.success(successToast(post.source, isVideoLinkOnly));
  }

  // Decides two things in the detail view: for a postponed post without the right, `readOnly` is
  // true and there is no move callback.
  const isManaged = canManageVkQueues && post.source === 'postponed';
  if (post.source === 'suggested') {
    return <SuggestedPostEditor post={post} onBack={close} onMovedToGarage={onMoved} />;
  }
  return (
    <VkPostDetail
      post={post}
      readOnly={!isManaged}
      onBack={close}
      onDelete={actions.onDeleteVkPost}
      onMovedToGarage={isManaged ? onMoved : undefined}
    />
  );
}
