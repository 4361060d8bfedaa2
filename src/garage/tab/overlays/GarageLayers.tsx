import { useEffect, useEffectEvent } from 'react';
import CreativityScreen from '@/composer/CreativityScreen';
import { toast } from '@/core/toast';
import type { GarageScopeSelection } from '@/garage/data/scope/useGarageScopeSelection';
import { useGarageTrashNotice } from '@/garage/data/writes/useGarageTrashNotice';
import { LeaveQuestionsProvider } from '@/navigation/leaveQuestion';
import { PostPreviewModal } from '@/post/preview/PostPreviewModal';
import { TeamScreen } from '@/team/TeamScreen';
import { TrashScreen } from '@/trash/TrashScreen';
import { ImageViewer } from '@/ui/ImageViewer';
import { OpenedPage } from '@/ui/layout/OpenedPage';
import type { GarageActions } from '../actions/GarageActions';
import { useGarageTab, useGarageTabStore } from '../garageTabState';
import { GarageRow } from '../rows/GarageRow';
import { VkPostRow } from '../rows/VkPostRow';
import type { GarageContent } from '../useGarageContent';
import { ItemEditorLayer } from './ItemEditorLayer';
import { composerQuestions } from './leaveQuestions';
import { NewRecordGroup } from './NewRecordGroup';
import { PreviewSheet } from './PreviewSheet';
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

function ComposerLayer() {
  const tab = useGarageTabStore();
  const { openTrashFromNotice } = useLeaveEditors();
  const tellTrashed = useGarageTrashNotice(openTrashFromNotice);
  const composer = useGarageTab((state) => state.composer);
  if (!composer) return null;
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
      <TrashScreen onBack={() => tab.setState({ trash: false })} />
    </OpenedPage>
  );
}

function ItemPreview({ content, actions }: Props) {
  const tab = useGarageTabStore();
  const opened = useGarageTab((state) => state.previewItem);
  const items = content.list.data;
  const item = opened && items?.find(({ id }) => id === opened.id);
  const close = () => tab.setState({ previewItem: null });
  const isGone = opened !== null && items !== undefined && !item;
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
  const post = useGarageTab((state) => state.previewVkPost);
  const { canManageVkQueues } = content.env;
  if (!post) return null;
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

function PostPreviewLayer({ content }: Props) {
  const tab = useGarageTabStore();
  const preview = useGarageTab((state) => state.postPreview);
  if (!preview) return null;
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
  return (
    <ImageViewer
      visible={images !== null}
      images={images?.addresses.map((uri) => ({ uri })) ?? []}
      imageIndex={images?.index ?? 0}
      onRequestClose={() => tab.setState({ images: null })}
    />
  );
}
