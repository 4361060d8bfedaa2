import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { SetupCard } from '@/connect/SetupCard';
import { useGarageApi } from '@/garage/data/useGarageApi';
import type { CreativityDraft } from '@/navigation/CreativityDraft';
import { EditorScrollView } from '@/post/fields/EditorScrollView';
import { GarageConflictSheet } from '@/post/fields/GarageConflictSheet';
import { MediaEditor, type MediaEditorHandle } from '@/post/media/MediaEditor';
import { DraftEditor } from '@/post/text/DraftEditor';
import type { GarageItem } from '@/records/garage';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Layout, Spacing } from '@/ui/tokens';
import { ComposerBar } from './ComposerBar';
import { ComposerHeader } from './ComposerHeader';
import { ComposerPreview } from './ComposerPreview';
import { LoadingProblem } from './LoadingProblem';
import { PhotoLayoutChips } from './PhotoLayoutChips';
import { SourceFields } from './SourceFields';
import { TargetLine } from './TargetLine';
import { TimerOptions } from './TimerOptions';
import { useComposer } from './useComposer';
import { useComposerEnv } from './useComposerEnv';
import { useLeaveComposer } from './useLeaveComposer';

export type CreativityEditorProps = {
  /** Without it the screen has no way back of its own. */
  onBack?: () => void;
  /** Goes on with the saved post in an editor of its own. */
  onCreated: (id: string, item?: GarageItem) => void;
  initialDraft?: CreativityDraft;
};

/** Where a new post is written. */
export function CreativityEditor({ onBack, onCreated, initialDraft }: CreativityEditorProps) {
  const { colors } = useAppTheme();
  const api = useGarageApi();
  const media = useRef<MediaEditorHandle>(null);
  const composer = useComposer({ initialDraft, media, onBack, onCreated });
  const leave = useLeaveComposer(composer, onBack);
  const { isShared, aiAvailable, aiCustomButtons } = useComposerEnv();
  const [barHeight, setBarHeight] = useState(0);

  const { store, text } = composer;
  const draftId = useStore(store, (state) => state.draftId);
  const attachments = useStore(store, (state) => state.draft.attachments);
  const isSaving = useStore(store, (state) => state.task === 'saving');
  const conflict = useStore(store, (state) => state.conflict);
  const isSettling = useStore(store, (state) => state.task === 'settling');

  return (
    <View style={[styles.screen, { backgroundColor: colors.bg }]}>
      <ComposerHeader composer={composer} onBack={onBack && leave} />
      <EditorScrollView
        style={styles.scroll}
        bottomOffset={barHeight + Spacing.xl}
        contentContainerStyle={styles.content}
      >
        <LoadingProblem composer={composer} />
        {!isShared && <SetupCard />}
        <DraftEditor
          key={draftId}
          text={text}
          customButtons={aiCustomButtons}
          aiAvailable={!isShared || aiAvailable}
        />
        <MediaEditor
          api={api}
          ref={media}
          draftId={draftId}
          attachments={attachments}
          onChange={(next) => composer.change({ attachments: next })}
          onUploadingChange={(isUploading) => store.setState({ isUploading })}
          disabled={isSaving}
        />
        <PhotoLayoutChips composer={composer} />
        <SourceFields composer={composer} />
        <TargetLine composer={composer} />
        <TimerOptions composer={composer} />
        <ComposerPreview composer={composer} />
      </EditorScrollView>
      <ComposerBar composer={composer} onHeight={setBarHeight} />
      <GarageConflictSheet
        title={conflict?.title ?? null}
        busy={isSettling}
        onKeep={composer.keepCreationConflict}
        onView={composer.viewCreationConflict}
        onCancel={() => store.setState({ conflict: null })}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  scroll: { flex: 1 },
  content: { gap: Spacing.lg, padding: Layout.horizontalPadding, paddingTop: Spacing.sm },
});
