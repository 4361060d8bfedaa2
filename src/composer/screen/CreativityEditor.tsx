import Settings2 from 'lucide-react-native/icons/settings-2';
import { useRef, useState } from 'react';
import { useStore } from 'zustand';
import { SetupCard } from '@/connect/SetupCard';
import { quoteName } from '@/core/community/communityNames';
import { toast } from '@/core/toast';
import { useGarageApi } from '@/garage/data/api/useGarageApi';
import { useGarageEnv } from '@/garage/data/scope/useGarageEnv';
import type { CreativityDraft } from '@/navigation/CreativityDraft';
import { readClipboard } from '@/platform/clipboard';
import { EditorFrame } from '@/post/frame/EditorFrame';
import { LastPostLabel } from '@/post/lastPost/LastPostLabel';
import { MediaEditor, type MediaEditorHandle } from '@/post/media/MediaEditor';
import { isOffered, newPostOptions } from '@/post/options/optionDefinitions';
import { PhotoLayoutRow } from '@/post/options/PhotoLayoutRow';
import { scheduledAt } from '@/post/options/postTimer';
import { usePosition } from '@/post/options/usePosition';
import { PostPreviewModal } from '@/post/preview/PostPreviewModal';
import { NewTemplateLayer } from '@/post/templates/NewTemplateLayer';
import type { DraftText } from '@/post/textEditor/createDraftText';
import { DraftEditor } from '@/post/textEditor/DraftEditor';
import { useDraftTextValue } from '@/post/textEditor/useDraftTextValue';
import { ReachWidget } from '@/reach/widget/ReachWidget';
import type { GarageItem } from '@/records/posts/garage';
import { askToDiscard, useLeaveGuard } from '@/ui/form/useLeaveGuard';
import { sanitizeText } from '@/ui/format/sanitizeText';
import { AppButton } from '@/ui/kit/AppButton';
import { IconButton } from '@/ui/kit/IconButton';
import type { BottomSheetHandle } from '@/ui/sheets/AppBottomSheet';
import type { Composer } from '../draft/createComposer';
import { composerOptions, type OptionKey } from '../options/composerOptions';
import { EditorConfigSheet } from '../options/EditorConfigSheet';
import type { ConfigKey } from '../options/editorConfig';
import { useEditorConfig } from '../options/useEditorConfig';
import { ComposerBar } from './ComposerBar';
import { DraftStoryLayer } from './DraftStoryLayer';
import { PublishingOptions } from './PublishingOptions';
import { SourceFields } from './SourceFields';
import { TargetLine } from './TargetLine';
import { useComposer } from './useComposer';
import { useComposerEnv } from './useComposerEnv';
import { useEditorStory } from './useEditorStory';
import { useTarget } from './useTarget';

type Props = {
  onBack: () => void;
  /** Replaces the composer by the editor of the saved post. */
  onCreated: (id: string, item?: GarageItem) => void;
  initialDraft?: CreativityDraft;
};

/** The composer: the screen on which a new post is written. */
export function CreativityEditor({ onBack, onCreated, initialDraft }: Props) {
  const api = useGarageApi();
  const media = useRef<MediaEditorHandle>(null);
  const commentMedia = useRef<MediaEditorHandle>(null);
  const composer = useComposer({ initialDraft, media, commentMedia, onBack, onCreated });
  const { config, toggle } = useEditorConfig();
  const [isConfiguring, setIsConfiguring] = useState(false);
  const groupPicker = useRef<BottomSheetHandle>(null);
  const story = useEditorStory(composer, media, groupPicker);
  const leave = useLeaveComposer(composer, onBack);
  const env = useComposerEnv();
  const { canPublish, canSetUp, canForecastReach, aiAvailable, aiCustomButtons } = env;
  const { photoLayout, showLastPostIndicator } = env;
  const [isTemplateOpen, setIsTemplateOpen] = useState(false);

  const { store, text } = composer;
  const { target } = useTarget(composer);
  const id = useStore(store, (state) => state.id);
  const attachments = useStore(store, (state) => state.draft.attachments);
  const chosenLayout = useStore(store, (state) => state.draft.editorOptions.photo_layout);
  const isStory = useStore(store, (state) => state.draft.editorOptions.story.story_only);
  const isSaving = useStore(store, (state) => state.task === 'saving');

  const position = usePosition((found) => {
    // The next post may have been begun meanwhile.
    if (store.getState().id !== id) return;
    composer.changeOptions(found);
    if (found.geo_lat !== null) toast.success('Геопозиция определена');
  });

  function toggleOption(key: ConfigKey) {
    if (key === 'geo') position.stop();
    if (!toggle(key) && key in composerOptions) composer.removeOption(key as OptionKey);
  }

  return (
    <EditorFrame
      title="Креатив"
      onBack={leave}
      hasTextTool={showLastPostIndicator}
      tools={
        <>
          <LastPostLabel groupId={target?.group_id ?? null} enabled={showLastPostIndicator} />
          <IconButton
            icon={Settings2}
            label="Настройки редактора"
            onPress={() => setIsConfiguring(true)}
          />
        </>
      }
      bar={<ComposerBar composer={composer} position={position} story={story} />}
      layers={
        <>
          <EditorConfigSheet
            isOpen={isConfiguring}
            onClose={() => setIsConfiguring(false)}
            config={config}
            onToggle={toggleOption}
            hiddenKeys={[
              ...newPostOptions.filter((option) => !isOffered(option, env)),
              ...(canPublish ? [] : (['poll', 'market'] as const)),
            ]}
            timerLabel={env.canPublishDrafts ? undefined : 'Таймер'}
          />
          {story.mode && (
            <DraftStoryLayer composer={composer} mode={story.mode} onBack={story.close} />
          )}
          {isTemplateOpen && <NewTemplateLayer onBack={() => setIsTemplateOpen(false)} />}
        </>
      }
    >
      {canSetUp && <SetupCard />}
      <DraftEditor
        key={`text ${id}`}
        text={text}
        autoFocus={!composer.hasWork()}
        groupId={target?.group_id ?? null}
        aiAvailable={canSetUp || aiAvailable}
        customButtons={aiCustomButtons}
        media={{ attachments, onChange: (next) => composer.change({ attachments: next }) }}
        mediaEditor={media}
        onCreateTemplate={() => setIsTemplateOpen(true)}
        stepBack={composer.stepBack}
        hasVariables={env.canUseVariables}
      />
      <MediaEditor
        api={api}
        ref={media}
        key={`media ${id}`}
        draft={composer.media}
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
          defaultLayout={photoLayout}
          onChoose={(layout) => composer.changeOptions({ photo_layout: layout })}
        />
      )}
      <SourceFields composer={composer} />
      <TargetLine composer={composer} picker={groupPicker} />
      {canForecastReach && !isStory && <ReachForecast composer={composer} />}
      <PublishingOptions
        composer={composer}
        config={config}
        media={media}
        commentMedia={commentMedia}
        position={position}
        story={story}
      />
      <ComposerPreview composer={composer} />
    </EditorFrame>
  );
}

/** Asks before the composer is left with unsaved work. Returns the handler for "back". */
function useLeaveComposer(composer: Composer, onBack: () => void): () => void {
  const { teamName } = useComposerEnv();
  // What the composer is left for can show another garage, whose "+" opens other drafts.
  const garage = teamName ? `Гараже команды ${quoteName(teamName)}` : 'вашем Гараже';
  return useLeaveGuard((leave) => {
    // A running save goes on without the screen, and the draft is kept until it has succeeded.
    if (!composer.hasPost() || composer.store.getState().task === 'saving') return false;
    const giveUp = () => {
      composer.discard();
      leave();
    };
    const message = composer.isLostOnLeave()
      ? 'Новость не сохранена — введённое будет потеряно. Выйти?'
      : `Пост не сохранён, но останется черновиком: он откроется кнопкой «+» в ${garage}. Выйти?`;
    return askToDiscard(giveUp, { message });
  }, onBack);
}

function ReachForecast({ composer }: { composer: Composer }) {
  const { target } = useTarget(composer);
  const draft = useStore(composer.store, (state) => state.draft);
  return target && <ReachWidget {...draft} text={composer.text} groupId={target.group_id} />;
}

function ComposerPreview({ composer }: { composer: Composer }) {
  const [isOpen, setIsOpen] = useState(false);
  const hasText = useDraftTextValue(composer.text, (text) => text.trim() !== '');
  if (!hasText) return null;
  return (
    <>
      <AppButton title="Предпросмотр новости" variant="secondary" onPress={() => setIsOpen(true)} />
      {isOpen && <Preview composer={composer} onClose={() => setIsOpen(false)} />}
    </>
  );
}

function Preview({ composer, onClose }: { composer: Composer; onClose: () => void }) {
  const text = useDraftTextValue(composer.text);
  const draft = useStore(composer.store, (state) => state.draft);
  const { target } = useTarget(composer);
  const { canUseVariables } = useGarageEnv();
  return (
    <PostPreviewModal
      visible
      onClose={onClose}
      text={text}
      attachments={draft.attachments}
      groupName={target?.display_name}
      scheduledAt={scheduledAt(draft)}
      hasVariables={canUseVariables}
    />
  );
}

/** Appends the text from the clipboard on a new line. */
async function appendClipboard(text: DraftText): Promise<void> {
  try {
    const copied = await readClipboard();
    if (!copied) return toast.info('Скопируйте текст или ссылку');
    const clean = sanitizeText(copied);
    if (!clean) return toast.info('Текст из буфера содержит только мусор');
    text.edit((own) => own + (own && !own.endsWith('\n') ? '\n' : '') + clean);
  } catch {
    toast.error('Не удалось прочитать буфер обмена');
  }
}
