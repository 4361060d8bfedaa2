/*
 * Renders the editors, screens and previews that cover the garage tab. What is open is kept in the
 * tab's store: a layer defined here reads its own field and closes by resetting it, so layers open
 * and close independently. Posts and rights come from the content prop, and the rows in the
 * previews reuse the actions of the list. The layers of the item editor and the composer also own
 * the notice about trashed posts and supply the questions asked on leaving.
 */
import { type ReactNode, useEffect, useEffectEvent } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import Animated, { SlideInDown, SlideOutDown } from 'react-native-reanimated';
import CreativityScreen from '@/composer/CreativityScreen';
import { toast } from '@/core/toast';
import { GarageDetailSession } from '@/editor/GarageDetailSession';
import type { GarageScopeSelection } from '@/garage/data/scope/useGarageScopeSelection';
import { useDeleteGarageItem } from '@/garage/data/writes/useDeleteGarageItem';
import { useGarageTrashNotice } from '@/garage/data/writes/useGarageTrashNotice';
import { LeaveQuestionsProvider } from '@/navigation/leaveQuestion';
import { PostPreviewModal } from '@/post/preview/PostPreviewModal';
import type { GarageItem } from '@/records/posts/garage';
import { TeamScreen } from '@/team/TeamScreen';
import { TrashScreen } from '@/trash/TrashScreen';
import { ImageViewer } from '@/ui/ImageViewer';
import { OpenedPage } from '@/ui/layout/OpenedPage';
import { ScreenHeader } from '@/ui/layout/ScreenHeader';
import { useScreenInsets } from '@/ui/layout/ScreenInsetsScope';
import { useBackPress } from '@/ui/layout/useBackPress';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Spacing } from '@/ui/tokens';
import type { GarageActions } from '../actions/GarageActions';
import { useGarageTab, useGarageTabStore } from '../garageTabState';
import { GarageRow } from '../rows/GarageRow';
import { VkPostRow } from '../rows/VkPostRow';
import type { GarageContent } from '../useGarageContent';
import { composerQuestions, editorQuestions } from './leaveQuestions';
import { NewRecordGroup } from './NewRecordGroup';
import { useLeaveEditors } from './useLeaveEditors';
import { VkPostEditorLayer } from './VkPostEditorLayer';

type Props = { content: GarageContent; selection: GarageScopeSelection; actions: GarageActions };

/** Everything that opens above the garage; later ones in this list lie on top. */
export function GarageLayers(props: Props) {
  return (
    <>
      <VkPostEditorLayer actions={props.actions} />
      <ItemEditorLayer items={props.content.list.data} />
      <NewRecordGroup {...props} />
      <ComposerLayer />
      <TeamLayer />
      <TrashLayer />
      <ItemPreview {...props} />
      <VkPostPreview {...props} />
      <PostPreviewLayer {...props} />
      <ImagesLayer />
    </>
  );
}

function ItemEditorLayer({ items }: { items: GarageItem[] | undefined }) {
  const opened = useGarageTab((state) => state.editingItem);
  const { openTrashFromNotice } = useLeaveEditors();
  // Here and not in the editor, which closes before the post has reached the trash.
  const tellTrashed = useGarageTrashNotice(openTrashFromNotice);
  // Has to stay below the hooks, which must run in the same order whether or not an item is open.
  if (!opened) return null;
  // The loaded list has the newer copy, so the editor receives its updates. The copy from the
  // moment of opening serves while the list is undefined or no longer holds the item, which keeps
  // the editor open. The key is the id: fresh data for the same item doesn't remount the editor,
  // another item does.
  const item = items?.find(({ id }) => id === opened.id) ?? opened;
  return (
    <LeaveQuestionsProvider value={editorQuestions}>
      <ItemEditor key={item.id} item={item} onTrashed={tellTrashed} />
    </LeaveQuestionsProvider>
  );
}

type EditorProps = { item: GarageItem; onTrashed: (count: number) => void };

function ItemEditor({ item, onTrashed }: EditorProps) {
  const tab = useGarageTabStore();
  const { mutate: remove } = useDeleteGarageItem(onTrashed);
  const close = () => tab.setState({ editingItem: null });
  return (
    <OpenedPage>
      <GarageDetailSession
        item={item}
        onBack={close}
        onDelete={(id, hard, rev) => {
          // The removal is started before closing, because closing unmounts this component. Its
          // outcome goes to onTrashed, which belongs to the layer that stays mounted.
          remove({ id, hard, rev, discardsEdits: true });
          close();
        }}
      />
    </OpenedPage>
  );
}

function ComposerLayer() {
  const tab = useGarageTabStore();
  const { openTrashFromNotice } = useLeaveEditors();
  const tellTrashed = useGarageTrashNotice(openTrashFromNotice);
  const composer = useGarageTab((state) => state.composer);
  if (!composer) return null;
  // Saving stores savedId in a copy of the composer's state with the same key, so the screen isn't
  // remounted and keeps its own state. A composer opened with another key starts afresh from its
  // own draft.
  return (
    <OpenedPage>
      <LeaveQuestionsProvider value={composerQuestions}>
        <CreativityScreen
          key={composer.key}
          initialDraft={composer.draft}
          onMovedToTrash={tellTrashed}
          onSaved={(savedId) => tab.setState({ composer: { ...composer, savedId } })}
          onBack={() => tab.setState({ composer: null })}
        />
      </LeaveQuestionsProvider>
    </OpenedPage>
  );
}

function TeamLayer() {
  const tab = useGarageTabStore();
  const isOpen = useGarageTab((state) => state.management);
  // Closing unmounts the screen, so its local state is gone at the next opening.
  if (!isOpen) return null;
  return (
    <OpenedPage>
      <TeamScreen onBack={() => tab.setState({ management: false })} />
    </OpenedPage>
  );
}

function TrashLayer() {
  const tab = useGarageTabStore();
  const isOpen = useGarageTab((state) => state.trash);
  if (!isOpen) return null;
  return (
    <OpenedPage>
      <TrashScreen isInGarage onBack={() => tab.setState({ trash: false })} />
    </OpenedPage>
  );
}

function ItemPreview({ content, actions }: Props) {
  const tab = useGarageTabStore();
  const opened = useGarageTab((state) => state.previewItem);
  const items = content.list.data;
  // Looks up the current copy by id, so the card follows changes in the list. Unlike the item
  // editor, it has no fallback to the opened copy: an item that leaves the list ends its preview.
  const item = opened && items?.find(({ id }) => id === opened.id);
  const close = () => tab.setState({ previewItem: null });
  // A list that is still undefined proves nothing. In that case the preview renders nothing and
  // waits; once a list arrives without the item, it closes and says so.
  const isGone = opened !== null && items !== undefined && !item;
  // An effect event sees the latest close without being a dependency. The effect therefore runs
  // only when isGone changes, and the message isn't repeated at each render.
  const closeAndTell = useEffectEvent(() => {
    close();
    toast.info('Записи больше нет');
  });
  useEffect(() => {
    if (isGone) closeAndTell();
  }, [isGone]);
  if (!item) return null;
  return (
    <PreviewSheet onClose={close}>
      <GarageRow
        item={item}
        env={content.env}
        actions={{
          ...actions,
          // Closing resets previewItem, which keeps isGone false. Without it, deleting from the
          // preview would raise the message that the post is gone.
          onDelete(id) {
            close();
            actions.onDelete(id);
          },
        }}
      />
    </PreviewSheet>
  );
}

function VkPostPreview({ content, actions }: Props) {
  const tab = useGarageTabStore();
  // This is the post as it was when opened. It isn't looked up in the list again, so later changes
  // there don't reach the card.
  const post = useGarageTab((state) => state.previewVkPost);
  const { canManageVkQueues } = content.env;
  if (!post) return null;
  // A postponed post can be pressed even without the right to manage VK's queues, a suggested one
  // cannot. The separate edit and delete handlers need that right for both kinds.
  return (
    <PreviewSheet onClose={() => tab.setState({ previewVkPost: null })}>
      <VkPostRow
        post={post}
        onOpenImage={actions.onOpenImage}
        onOpenRef={actions.onOpenRef}
        onPress={
          post.source === 'postponed' || canManageVkQueues ? actions.onEditVkPost : undefined
        }
        onEdit={canManageVkQueues ? actions.onEditVkPost : undefined}
        onDelete={canManageVkQueues ? actions.onDeleteVkPost : undefined}
      />
    </PreviewSheet>
  );
}

/** One post's card over the calendar. */
function PreviewSheet({ onClose, children }: { onClose: () => void; children: ReactNode }) {
  const { colors } = useAppTheme();
  // Added to the padding below the card, so that its end can be scrolled clear of the inset at the
  // bottom of the screen.
  const { bottom } = useScreenInsets();
  // Belongs in the sheet, which is mounted only while there is a card to close; the preview layers
  // themselves stay mounted with nothing open.
  useBackPress(onClose);
  // The preview layers drop the sheet by returning null, and Reanimated then plays the exit
  // animation before the view disappears.
  return (
    <Animated.View
      entering={SlideInDown.duration(250)}
      exiting={SlideOutDown.duration(200)}
      style={[StyleSheet.absoluteFill, { backgroundColor: colors.bg }]}
    >
      <ScreenHeader onBack={onClose} />
      <ScrollView
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={{ paddingTop: Spacing.xs, paddingBottom: Spacing.xl + bottom }}
      >
        {children}
      </ScrollView>
    </Animated.View>
  );
}

function PostPreviewLayer({ content }: Props) {
  const tab = useGarageTabStore();
  const preview = useGarageTab((state) => state.postPreview);
  if (!preview) return null;
  // The props written after the spread win over fields of the same name in the stored preview, so
  // the rights and the way of closing are set here.
  return (
    <PostPreviewModal
      visible
      {...preview}
      hasVariables={content.env.canUseVariables}
      onClose={() => tab.setState({ postPreview: null })}
    />
  );
}

function ImagesLayer() {
  const tab = useGarageTabStore();
  const images = useGarageTab((state) => state.images);
  // The viewer stays mounted and is switched by its visible prop, so it needs valid props while
  // closed too: no images means an empty array and index 0.
  return (
    <ImageViewer
      visible={images !== null}
      images={images?.addresses.map((uri) => ({ uri })) ?? []}
      imageIndex={images?.index ?? 0}
      onRequestClose={() => tab.setState({ images: null })}
    />
  );
}
