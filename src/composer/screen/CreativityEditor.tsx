import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { SetupCard } from '@/connect/SetupCard';
import { useGarageApi } from '@/garage/data/api/useGarageApi';
import type { CreativityDraft } from '@/navigation/CreativityDraft';
import { EditorScrollView } from '@/post/frame/EditorScrollView';
import { MediaEditor, type MediaEditorHandle } from '@/post/media/MediaEditor';
import { PhotoLayoutRow } from '@/post/options/PhotoLayoutRow';
import { NewTemplateLayer } from '@/post/templates/NewTemplateLayer';
import { DraftEditor } from '@/post/text/DraftEditor';
import type { GarageItem } from '@/records/posts/garage';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Layout, Spacing } from '@/ui/tokens';
import { composerOptions, type OptionKey } from '../options/composerOptions';
import { EditorConfigSheet } from '../options/EditorConfigSheet';
import type { ConfigKey } from '../options/editorConfig';
import { useEditorConfig } from '../options/useEditorConfig';
import { appendClipboard } from './appendClipboard';
import { ComposerBar } from './ComposerBar';
import { ComposerHeader } from './ComposerHeader';
import { ComposerPreview } from './ComposerPreview';
import { DraftStoryLayer } from './DraftStoryLayer';
import { PublishingOptions } from './PublishingOptions';
import { SourceFields } from './SourceFields';
import { TargetLine } from './TargetLine';
import { useComposer } from './useComposer';
import { useComposerEnv } from './useComposerEnv';
import { useDraftStory } from './useDraftStory';
import { useLeaveComposer } from './useLeaveComposer';
import { useTarget } from './useTarget';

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
  const commentMedia = useRef<MediaEditorHandle>(null);
  const composer = useComposer({ initialDraft, media, commentMedia, onBack, onCreated });
  const { config, toggle } = useEditorConfig();
  const [isConfiguring, setIsConfiguring] = useState(false);
  const story = useDraftStory(composer, media);
  const leave = useLeaveComposer(composer, onBack);
  const { isShared, canPublish, aiAvailable, aiCustomButtons, photoLayout } = useComposerEnv();
  const [isTemplateOpen, setIsTemplateOpen] = useState(false);
  const [barHeight, setBarHeight] = useState(0);

  const { store, text } = composer;
  const { target } = useTarget(composer);
  const id = useStore(store, (state) => state.id);
  const attachments = useStore(store, (state) => state.draft.attachments);
  const chosenLayout = useStore(store, (state) => state.draft.editorOptions.photoLayout);
  const isStory = useStore(store, (state) => state.draft.editorOptions.story.story_only);
  const isSaving = useStore(store, (state) => state.task === 'saving');

  function toggleOption(key: ConfigKey) {
    if (!toggle(key) && key in composerOptions) composer.dropOption(key as OptionKey);
  }

  return (
    <View style={[styles.screen, { backgroundColor: colors.bg }]}>
      <ComposerHeader
        composer={composer}
        onBack={onBack && leave}
        onConfigure={() => setIsConfiguring(true)}
      />
      <EditorScrollView
        style={styles.scroll}
        bottomOffset={barHeight + Spacing.xl}
        contentContainerStyle={styles.content}
      >
        {!isShared && <SetupCard />}
        <DraftEditor
          key={`text ${id}`}
          text={text}
          groupId={target?.group_id ?? null}
          customButtons={aiCustomButtons}
          aiAvailable={!isShared || aiAvailable}
          media={{ attachments, onChange: (next) => composer.change({ attachments: next }) }}
          onCreateTemplate={() => setIsTemplateOpen(true)}
        />
        <MediaEditor
          api={api}
          ref={media}
          key={`media ${id}`}
          keeping={composer.media}
          attachments={attachments}
          onChange={(next) => composer.change({ attachments: next })}
          onUploadingChange={(isUploading) => composer.setUploading('media', isUploading)}
          disabled={isSaving}
          community={canPublish ? { groupId: target?.group_id ?? null, api } : undefined}
          onPaste={() => void appendClipboard(text)}
          shows={(button) => config[button]}
        />
        {!isStory && (
          <PhotoLayoutRow
            attachments={attachments}
            chosen={chosenLayout}
            usual={photoLayout}
            onChoose={(layout) => composer.changeOptions({ photoLayout: layout })}
          />
        )}
        <SourceFields composer={composer} />
        <TargetLine composer={composer} />
        <PublishingOptions
          composer={composer}
          config={config}
          commentMedia={commentMedia}
          story={story}
        />
        <ComposerPreview composer={composer} />
      </EditorScrollView>
      <ComposerBar composer={composer} story={story} onHeight={setBarHeight} />
      <EditorConfigSheet
        isOpen={isConfiguring}
        onClose={() => setIsConfiguring(false)}
        config={config}
        onToggle={toggleOption}
        hiddenKeys={canPublish ? [] : ['timer', 'poll', 'market']}
        timerLabel={isShared ? 'Таймер' : undefined}
      />
      <DraftStoryLayer composer={composer} story={story} />
      {isTemplateOpen && <NewTemplateLayer onBack={() => setIsTemplateOpen(false)} />}
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  scroll: { flex: 1 },
  content: { gap: Spacing.lg, padding: Layout.horizontalPadding, paddingTop: Spacing.sm },
});
