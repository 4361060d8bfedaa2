import { useEffect, useState } from 'react';
import { Keyboard, View } from 'react-native';
import { useStore } from 'zustand';
import { humanizePublishError } from '@/core/errors/errorTexts';
import { useGarageApi } from '@/garage/data/api/useGarageApi';
import { hasLostGroup, LOST_GROUP_TEXT } from '@/garage/data/scope/getPostGroupId';
import { CHECKING_OUTCOME_TEXT } from '@/garage/data/writes/publications';
import { OriginBadge } from '@/post/card/OriginBadge';
import { EditorFrame } from '@/post/frame/EditorFrame';
import { MediaEditor } from '@/post/media/MediaEditor';
import { PostPreviewModal } from '@/post/preview/PostPreviewModal';
import { describeStoryFailure } from '@/post/story/storyErrors';
import { NewTemplateLayer } from '@/post/templates/NewTemplateLayer';
import { DraftEditor } from '@/post/textEditor/DraftEditor';
import { useDraftTextValue } from '@/post/textEditor/useDraftTextValue';
import { ReachWidget } from '@/reach/widget/ReachWidget';
import { askToDiscard, useLeaveGuard } from '@/ui/form/useLeaveGuard';
import { EditorBar } from './EditorBar';
import { GarageBotAnswers } from './GarageBotAnswers';
import { GroupLine } from './GroupLine';
import { ItemTimer } from './ItemTimer';
import { MoreOptions } from './MoreOptions';
import { PostNote } from './PostNote';
import { SeriesOptions } from './SeriesOptions';
import { SourceNote } from './SourceNote';
import { StoryLayer } from './StoryLayer';
import { describeStory } from './StoryLinks';
import { type GarageStory, useGarageStory } from './useGarageStory';
import { type GarageDetailScreenProps, type PostEditor, usePostEditor } from './usePostEditor';
import { useSeries } from './useSeries';

export function GarageDetail(props: GarageDetailScreenProps) {
  const api = useGarageApi();
  const editor = usePostEditor(props);
  const story = useGarageStory(editor);
  const series = useSeries(editor);
  const leave = useLeaveEditor(editor);
  const [isTemplateOpen, setIsTemplateOpen] = useState(false);
  const [isPreviewOpen, setIsPreviewOpen] = useState(false);
  const { session, draft, env, item, isEditable, isSent, canWrite } = editor;
  const attachments = useStore(draft.store, (fields) => fields.attachments);
  const timer = useStore(draft.store, (fields) => fields.timer);

  // On a phone closing the keyboard doesn't blur the field, which would save it.
  useEffect(() => {
    const hidden = Keyboard.addListener('keyboardDidHide', session.saveFields);
    return () => hidden.remove();
  }, [session]);

  return (
    <EditorFrame
      status={
        editor.isBeingPublished
          ? { status: 'queued', label: 'Отправляется…' }
          : { status: item.status, label: isSent ? item.sent_to.join(', ') : undefined }
      }
      onBack={leave}
      bar={
        <EditorBar
          editor={editor}
          story={story}
          series={series}
          onPreview={() => setIsPreviewOpen(true)}
        />
      }
      layers={
        <>
          {isTemplateOpen && <NewTemplateLayer onBack={() => setIsTemplateOpen(false)} />}
          <StoryLayer editor={editor} story={story} />
          {isPreviewOpen && (
            <EditorPreview editor={editor} onClose={() => setIsPreviewOpen(false)} />
          )}
        </>
      }
    >
      <GroupLine editor={editor} />
      {hasLostGroup(item, env) && <PostNote text={LOST_GROUP_TEXT} tone="err" />}
      {isSent && item.story_only && <PostNote text={describeStory(story)} />}
      {item.is_ad && !isEditable && <PostNote text="Рекламные записи правит владелец" />}
      <GarageBotAnswers item={item} />
      <DraftEditor
        text={draft.text}
        groupId={env.groupId}
        editable={canWrite}
        aiAvailable={env.canSetUp || env.aiAvailable}
        customButtons={env.aiCustomButtons}
        media={{ attachments, onChange: (changed) => draft.change({ attachments: changed }) }}
        mediaEditor={editor.media}
        stepBack={session.stepBack}
        onCreateTemplate={() => setIsTemplateOpen(true)}
        hasVariables={env.canUseVariables}
      />
      <MediaEditor
        api={api}
        ref={editor.media}
        draft={session.media}
        attachments={attachments}
        disabled={!canWrite}
        community={
          env.canPublish
            ? { groupId: env.groupId, api, noPollText: 'Нет доступных групп для создания опроса' }
            : undefined
        }
        onChange={editor.changeMedia}
        onUploadingChange={(isUploading) => session.store.setState({ isUploading })}
      />
      {env.canForecastReach && env.groupId && !isSent && !item.story_only && (
        <ReachWidget
          text={draft.text}
          attachments={attachments}
          sourceUrl={item.source_url}
          {...timer}
          groupId={env.groupId}
        />
      )}
      <View>
        {(env.canPublish || !canWrite) && <ItemTimer editor={editor} />}
        {env.canPublish && canWrite && <SeriesOptions editor={editor} series={series} />}
        {canWrite && <MoreOptions editor={editor} story={story} />}
      </View>
      <PostOutcome editor={editor} story={story} />
      <SourceNote editor={editor} />
    </EditorFrame>
  );
}

/** Asks before the editor is left with unsaved edits. Returns the handler for "Назад". */
function useLeaveEditor(editor: PostEditor): () => void {
  const { session, media, host, isUploading, isEditable } = editor;
  return useLeaveGuard((leave) => {
    // They can't be saved now: they stay on the device until the right comes back.
    if (!isEditable) return false;
    session.saveFields();
    if (!session.isUnsaved() && !isUploading && !media.current?.hasUnfinished()) return false;
    return askToDiscard(() => {
      session.discard();
      leave();
    });
  }, host.onBack);
}

function EditorPreview({ editor, onClose }: { editor: PostEditor; onClose: () => void }) {
  const { draft, item, env, sourceLine } = editor;
  const text = useDraftTextValue(draft.text);
  const attachments = useStore(draft.store, (fields) => fields.attachments);
  return (
    <PostPreviewModal
      visible
      onClose={onClose}
      text={sourceLine ? `${text}\n\n${sourceLine}` : text}
      attachments={attachments}
      groupName={env.groupName}
      scheduledAt={item.scheduled_at}
      vkPostId={item.vk_post_id}
      sourceUrl={item.source_url}
      hasVariables={env.canUseVariables}
    />
  );
}

/** What came of publishing the post: errors, warnings, a missing story. */
function PostOutcome({ editor, story }: { editor: PostEditor; story: GarageStory }) {
  const { item, isSent, isCheckingOutcome } = editor;
  const { status, publish_warning: warning, story_error } = item;
  const reason = humanizePublishError(item.fail_reason);
  const isStoryMissing = isSent && story_error && story.status?.kind !== 'active';
  const storyFailure = describeStoryFailure('Пост вышел, история не вышла', story_error);
  const failure = status === 'failed' || isSent ? 'Ошибка' : 'Прошлая отправка не удалась';
  return (
    <>
      {isCheckingOutcome && <PostNote text={CHECKING_OUTCOME_TEXT} />}
      {reason ? <PostNote text={`${failure}: ${reason}`} tone="err" /> : null}
      <OriginBadge originVkRef={item.origin_vk_ref} originClearedAt={item.origin_cleared_at} />
      {warning ? <PostNote text={`Вышел, но: ${warning}`} tone="warn" /> : null}
      {isStoryMissing ? (
        <PostNote text={`${storyFailure.title}: ${storyFailure.reason}`} tone="err" />
      ) : null}
    </>
  );
}
