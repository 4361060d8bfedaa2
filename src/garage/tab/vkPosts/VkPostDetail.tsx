/*
 * Edits the text, attachments and time of a post in VK's own queue, and saves it there or moves it
 * to the garage. The edits live in the form's store, and `findChanges` compares them with the
 * form's starting fields, so that only what differs is sent. Saving and moving both begin with
 * `completeFields`, which settles the media and checks the content, and then settle the time
 * through `publishDate`. Each of these helpers shows its own error and returns undefined, which
 * the callers take as the sign to stop. After success the form is finished before the editor is
 * left.
 */
import Check from 'lucide-react-native/icons/check';
import { useRef, useState } from 'react';
import { useStore } from 'zustand';
import { isDeepEqual } from '@/core/isDeepEqual';
import { toast } from '@/core/toast';
import type { PersistedForm } from '@/drafts/createPersistedForm';
import { usePersistedForm } from '@/drafts/usePersistedForm';
import type { MovedPost } from '@/garage/data/vkQueue/moveToGarage';
import { useEditVkPost } from '@/garage/data/vkQueue/useEditVkPost';
import { EditorActions } from '@/post/frame/EditorActions';
import { EditorFrame } from '@/post/frame/EditorFrame';
import { mediaApi } from '@/post/media/MediaApi';
import { MediaEditor, type MediaEditorHandle } from '@/post/media/MediaEditor';
import { postProblem } from '@/post/postProblem';
import { TextCard } from '@/post/textEditor/TextCard';
import { useGarageDraftText } from '@/post/textEditor/useGarageDraftText';
import { utcNow } from '@/records/idsAndTimes';
import { type QueuedVkPost, type VkToGarageRequest, vkPostId } from '@/records/posts/vkQueue';
import { serviceNow } from '@/records/serviceClock';
import { BottomActionButton } from '@/ui/form/BottomActionButton';
import { useLeaveForm } from '@/ui/form/useLeaveForm';
import { PAST_SCHEDULE_ERROR, toLocalTime } from '@/ui/format/scheduleDates';
import { AppLink } from '@/ui/kit/AppLink';
import { useMounted } from '@/ui/useMounted';
import { MoveToGarageButton } from './MoveToGarageButton';
import { MOVING_QUESTION } from './moveTexts';
import { movedMedia, queuedMedia } from './queuedMedia';
import { TimeEditor } from './TimeEditor';

type Props = {
  post: QueuedVkPost;
  onBack: () => void;
  onDelete: (post: QueuedVkPost) => void;
  readOnly?: boolean;
  /**
   * Without this handler the editor offers no move to the garage.
   */
  onMovedToGarage?: (moved: MovedPost) => void;
};

const own = mediaApi();

/**
 * Maps a post to the form's fields, where `date` is called `scheduledAt`. A post without a date
 * starts at the present time, so the time editor has a moment to show.
 */
function toFields({ text, attachments, date }: QueuedVkPost) {
  return { text, attachments, scheduledAt: date ?? utcNow() };
}

type Fields = ReturnType<typeof toFields>;

/**
 * Times are compared as local date and time, so two strings that stand for the same shown moment
 * are no change. Attachments are compared by content, not by identity.
 */
const findChanges = (fields: Fields, start: Fields) => ({
  isTextChanged: fields.text !== start.text,
  isMediaChanged: !isDeepEqual(fields.attachments, start.attachments),
  isTimeChanged: !isDeepEqual(toLocalTime(fields.scheduledAt), toLocalTime(start.scheduledAt)),
});

/** The editor of a post that is scheduled at VK itself. */
export function VkPostDetail(props: Props) {
  const { post, readOnly } = props;
  // A read-only editor shows the stored post, not edits from the device.
  const form = usePersistedForm('vk_post', readOnly ? '' : vkPostId(post), () => toFields(post));
  // Nothing is drawn until there is a form, so the hooks in `Editor` can rely on it.
  return form ? <Editor {...props} form={form} /> : null;
}

type EditorProps = Props & { form: PersistedForm<Fields> };

function Editor({ post, onBack, onDelete, readOnly = false, onMovedToGarage, form }: EditorProps) {
  // Read after a save to tell whether the editor is still on the screen.
  const isOpen = useMounted();
  const media = useRef<MediaEditorHandle>(null);
  const { start, change } = form;
  const fields = useStore(form.store);
  const text = useGarageDraftText(fields.text, (typed) => change({ text: typed }));
  const [isUploading, setIsUploading] = useState(false);
  const [isMoving, setIsMoving] = useState(false);
  const { mutateAsync: edit, isPending: isSaving } = useEditVkPost();

  // Worked out on each render for the buttons. `completeFields` compares again before sending,
  // since the media may change in between.
  const { isTimeChanged, ...others } = findChanges(fields, start);
  const hasChanges = isTimeChanged || others.isTextChanged || others.isMediaChanged;
  const isBusy = isSaving || isMoving;

  // Turns the form's names back into those of a post: `scheduledAt` becomes `date` again. The
  // result is the post as it stood before the edits, which saving and moving both need.
  const { scheduledAt: date, ...before } = form.getBefore();
  const seen = { ...post, ...before, date };

  const question = isMoving ? MOVING_QUESTION : undefined;
  const leave = useLeaveForm(form, onBack, { isSaving, isUploading, question });

  /** In Unix seconds. If the time has passed, shows the error and returns undefined. */
  function publishDate(): number | undefined {
    // Rounded down to whole seconds and compared strictly, so the present second counts as past.
    // An unreadable date gives NaN, fails the comparison too and ends in the same error.
    const seconds = Math.floor(Date.parse(fields.scheduledAt) / 1000);
    if (seconds > serviceNow() / 1000) return seconds;
    toast.error(PAST_SCHEDULE_ERROR);
    return undefined;
  }

  /** Read anew: `confirmComplete` attaches a photo whose address was typed. */
  async function completeFields() {
    // A missing media editor counts as not complete, because the optional call then gives
    // undefined.
    if (!(await media.current?.confirmComplete())) return undefined;
    // `fields` belongs to the render in which the button was pressed. The store already has what
    // was attached during the wait above.
    const now = form.store.getState();
    const changes = findChanges(now, start);
    // If only the time differs, the content is not checked, so an old post can be rescheduled as
    // it is.
    const problem = (changes.isTextChanged || changes.isMediaChanged) && postProblem(now);
    if (!problem) return { ...now, ...changes };
    toast.error(problem);
    return undefined;
  }

  // Changes nothing in the form until the edit has succeeded, so after a failure the user can go
  // on from the same state.
  async function save() {
    const written = await completeFields();
    if (!written) return;
    const { text, attachments, isTextChanged, isMediaChanged } = written;
    // Three outcomes: a number is the new time, null leaves the time alone, and undefined means
    // the error has been shown and the save stops. A post without a date gets one even if the time
    // wasn't touched.
    const publish_date = isTimeChanged || !post.date ? publishDate() : null;
    if (publish_date === undefined) return;
    try {
      const changes = {
        ...(isTextChanged && { text }),
        ...(publish_date && { publish_date }),
        ...(isMediaChanged && { attachments: queuedMedia(attachments, true) }),
      };
      // The same changes under the names and in the form of a post: the seconds become an ISO date
      // again, and the attachments stay as the editor has them instead of passing through
      // `queuedMedia`.
      const shown = {
        ...(isTextChanged && { text }),
        ...(publish_date && { date: new Date(publish_date * 1000).toISOString() }),
        ...(isMediaChanged && { attachments }),
      };
      // `useEditVkPost` shows the error.
      const isDone = await edit({ post: seen, changes, shown }).then(
        () => true,
        () => false,
      );
      // The form is not finished on failure, so the edits stay and the editor remains open.
      if (!isDone) return;
      // The form is finished even if the user has already left, since the edit went through. Only
      // the step back depends on the editor still being open, or it could close another screen.
      void form.finish();
      if (isOpen.current) onBack();
    } catch (error) {
      // A rejected edit was turned into false above, so this is for errors thrown elsewhere in the
      // block, such as while the attachments are converted.
      toast.error((error as Error).message);
    }
  }

  // Called by `MoveToGarageButton` once the user has confirmed. Undefined ends the move before it
  // starts.
  async function moveBody(): Promise<VkToGarageRequest | undefined> {
    const written = await completeFields();
    if (!written) return undefined;
    // Unlike in `save`, an untouched time always gives null here, even for a post without a date.
    // Only a changed time has to lie in the future.
    const scheduled_at = isTimeChanged ? publishDate() : null;
    if (scheduled_at === undefined) return undefined;
    const { text, attachments, isTextChanged, isMediaChanged } = written;
    return {
      kind: 'postponed',
      scheduled_at,
      ...(isTextChanged && { text }),
      ...(isMediaChanged && { attachments: movedMedia(attachments) }),
    };
  }

  return (
    <EditorFrame
      status={{ status: 'vk_postponed', label: `VK · ${post.group_name}` }}
      onBack={leave}
      bar={
        !readOnly && (
          <EditorActions
            links={
              <>
                {onMovedToGarage && (
                  <MoveToGarageButton
                    post={post}
                    seen={seen}
                    hasChanges={hasChanges}
                    newDate={isTimeChanged ? fields.scheduledAt : undefined}
                    buildBody={moveBody}
                    hasVideo={fields.attachments.some(({ type }) => type === 'video')}
                    disabled={isSaving || isUploading}
                    onMovingChange={setIsMoving}
                    onMoved={(moved) => {
                      // Finished before the parent takes over, as after a save.
                      void form.finish();
                      onMovedToGarage(moved);
                    }}
                  />
                )}
                <AppLink
                  title="Удалить"
                  tone="err"
                  disabled={isBusy}
                  onPress={() => onDelete(post)}
                />
              </>
            }
          >
            <BottomActionButton
              icon={Check}
              label={isUploading ? 'Загрузка…' : 'Сохранить'}
              disabled={!hasChanges || isBusy || isUploading}
              loading={isSaving}
              onPress={() => void save()}
            />
          </EditorActions>
        )
      }
    >
      <TextCard text={text} placeholder="Введите текст..." editable={!readOnly && !isBusy} />
      <MediaEditor
        ref={media}
        api={own}
        draft={form.media}
        attachments={fields.attachments}
        disabled={readOnly || isBusy}
        onChange={(attachments) => change({ attachments })}
        onUploadingChange={setIsUploading}
      />
      <TimeEditor
        value={fields.scheduledAt}
        disabled={readOnly || isBusy}
        onChange={(scheduledAt) => change({ scheduledAt })}
      />
    </EditorFrame>
  );
}
