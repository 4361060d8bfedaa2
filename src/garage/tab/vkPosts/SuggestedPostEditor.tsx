/*
 * Lets a user change a suggested VK post and then publish it or move it to the garage. The text
 * and attachments live in the store of a form that outlives single renders, while the story,
 * signature and time come from a plan built on that same form. Publishing goes through
 * `askToPublish`, which builds the request and asks for consent before `publish` sends it. Moving
 * goes through `moveBody`, which `MoveToGarageButton` calls when the user agrees. Both ways finish
 * the form before they leave the editor, and while either is under way the fields are locked.
 */
import Send from 'lucide-react-native/icons/send';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { isDeepEqual } from '@/core/isDeepEqual';
import { toast } from '@/core/toast';
import { useGarageApi } from '@/garage/data/api/useGarageApi';
import { PERSONAL_SCOPE } from '@/garage/data/scope/garageScope';
import { useGarageEnv } from '@/garage/data/scope/useGarageEnv';
import type { MovedPost } from '@/garage/data/vkQueue/moveToGarage';
import { CHECKING_OUTCOME_TEXT } from '@/garage/data/writes/publications';
import { EditorActions } from '@/post/frame/EditorActions';
import { EditorFrame } from '@/post/frame/EditorFrame';
import { mediaApi } from '@/post/media/MediaApi';
import { MediaEditor } from '@/post/media/MediaEditor';
import { TimerRow } from '@/post/options/TimerRow';
import { postProblem } from '@/post/postProblem';
import { StoryOptions } from '@/post/story/StoryOptions';
import { StoryPreviewScreen } from '@/post/story/StoryPreviewScreen';
import { getPublishedText, storyProblem } from '@/post/story/storyDraft';
import { TextCard } from '@/post/textEditor/TextCard';
import { useGarageDraftText } from '@/post/textEditor/useGarageDraftText';
import type { QueuedVkPost, VkToGarageRequest } from '@/records/posts/vkQueue';
import { serviceNow } from '@/records/serviceClock';
import { BottomActionButton } from '@/ui/form/BottomActionButton';
import { useLeaveForm } from '@/ui/form/useLeaveForm';
import { joinSentences } from '@/ui/format/joinSentences';
import { PAST_SCHEDULE_ERROR } from '@/ui/format/scheduleDates';
import { AppText } from '@/ui/kit/AppText';
import { CheckRow } from '@/ui/kit/CheckRow';
import { Spacing } from '@/ui/tokens';
import { useConfirm } from '@/ui/useConfirm';
import { warnOfNoValue } from '@/variables/variables';
import { MoveToGarageButton } from './MoveToGarageButton';
import { MOVING_QUESTION } from './moveTexts';
import { movedMedia, queuedMedia } from './queuedMedia';
import { describeSigner, publishQuestion, publishTitle } from './suggestedTexts';
import { usePublishSuggested } from './usePublishSuggested';
import { type SuggestedForm, useSuggestedForm } from './useSuggestedForm';
import { useSuggestedPlan } from './useSuggestedPlan';

type Props = {
  post: QueuedVkPost;
  onBack: () => void;
  onMovedToGarage: (moved: MovedPost) => void;
};

/**
 * Serves the media editor. The story preview gets the API from `useGarageApi` instead.
 */
const own = mediaApi();

/** The editor of a post that a visitor has suggested. */
export function SuggestedPostEditor(props: Props) {
  // The form can be missing, and then nothing is drawn. `Editor` is a component of its own so that
  // its hooks run only once there is a form to read.
  const form = useSuggestedForm(props.post);
  return form ? <Editor {...props} form={form} /> : null;
}

type EditorProps = Props & { form: SuggestedForm };

function Editor({ post, onBack, onMovedToGarage, form }: EditorProps) {
  const ask = useConfirm();
  const api = useGarageApi(PERSONAL_SCOPE);
  const { storyLinkSupported } = useGarageEnv(PERSONAL_SCOPE, post.group_id);
  const { change } = form;
  const { text, attachments } = useStore(form.store);
  const written = useGarageDraftText(text, (typed) => change({ text: typed }));
  // The second argument is false for a post whose `from_id` is 0. What is left in `plan` is the
  // timer and the handlers for the timer and the signature.
  const { story, isSigned, at, ...plan } = useSuggestedPlan(form, post.from_id !== 0);
  const [isMoving, setIsMoving] = useState(false);
  /** The question is being prepared: what is typed meanwhile would not be published. */
  const [isAsking, setIsAsking] = useState(false);
  // The fields from `getBefore` win over those of the current post. Publishing and moving both
  // receive this mix, so they work from the same starting point.
  const seen = { ...post, ...form.getBefore() };
  // `isBusy` locks the fields, while `isChecking` replaces the publish button with a note, so the
  // user can't press it again in that state. The callback finishes the form and leaves the editor.
  const {
    publish,
    isBusy: isPublishing,
    isChecking,
  } = usePublishSuggested(seen, () => {
    void form.finish();
    onBack();
  });

  // These flags decide what goes into both requests: text or attachments that equal those of
  // `post` are left out. Attachments need a deep comparison, since an equal list may be another
  // object.
  const isTextChanged = text !== post.text;
  const isMediaChanged = !isDeepEqual(attachments, post.attachments);
  const hasChanges = isTextChanged || isMediaChanged;
  // An unchanged post is not checked, so a problem in what the visitor sent doesn't by itself stop
  // it from being published or moved.
  const contentProblem = hasChanges ? postProblem({ text, attachments }) : null;
  // Three separate phases lock the editor: preparing the question, publishing and moving. The move
  // button is disabled only by `isPublishing`, as it shows its own progress.
  const isBusy = isPublishing || isMoving || isAsking;
  const question = isMoving ? MOVING_QUESTION : undefined;
  const leave = useLeaveForm(form, onBack, { isSaving: isPublishing, question });

  const publication = { target: story.target, hasChanges, time: at };

  // Order matters here: first the time check, then the content and story checks, then the request
  // and the question. Nothing is sent until the user confirms.
  async function askToPublish() {
    // Milliseconds become whole seconds, rounded down: 12:00:30.900 counts as 12:00:30. Without a
    // time the empty value passes through and the check below is skipped.
    const publish_date = at && Math.floor(at.getTime() / 1000);
    // `serviceNow` is in milliseconds, hence the division. A time equal to the present second
    // already counts as past. This return comes before `setIsAsking(true)`, so there is no flag to
    // reset.
    if (publish_date && publish_date <= serviceNow() / 1000) {
      toast.error(PAST_SCHEDULE_ERROR);
      return;
    }
    const isOnlyStory = story.target === 'story';
    // Only the first problem is shown, and one in the content comes before one in the story.
    const problem = contentProblem ?? storyProblem(story.story);
    setIsAsking(true);
    try {
      // Thrown rather than returned, so that a known problem takes the same path as a failure
      // while the request is built: one toast, then the flag is cleared.
      if (problem) throw new Error(problem);
      // `content` holds the full text and attachments, changed or not. The separate `text` and
      // `attachments` are present only as changes. With a story as the sole target, changed
      // attachments are left out there and appear in `content` alone.
      const body = {
        publish_date,
        signed: isSigned,
        story: story.story,
        content: { text, attachments },
        ...(isTextChanged && { text }),
        ...(isMediaChanged && !isOnlyStory && { attachments: queuedMedia(attachments, true) }),
      };
      const question = publishQuestion(publication);
      // A story carries no signature, so the question doesn't mention the signer when the story is
      // the sole target, even if the box is still ticked.
      const signer = isSigned && !isOnlyStory && describeSigner(post);
      const place = { groupId: post.group_id, canUseVariables: true };
      const shown = at ? '' : getPublishedText(text, story.story);
      const message = await warnOfNoValue(joinSentences(question.message, signer), shown, place);
      // `body` was built before the question, so what is published is the state at the press of
      // the button. That is why the fields stay locked while the message is awaited.
      ask({ ...question, message }, () => void publish(body));
    } catch (error) {
      toast.error((error as Error).message);
    }
    // Reached after success and failure alike, because the catch block doesn't return. `ask` is
    // not awaited, so the flag covers the preparation and not the time the user takes to answer.
    setIsAsking(false);
  }

  // Undefined tells `MoveToGarageButton` to stop without a message of its own, so the reason has
  // to be shown here.
  async function moveBody(): Promise<VkToGarageRequest | undefined> {
    if (contentProblem) {
      toast.error(contentProblem);
      return undefined;
    }
    // Only the text and attachments are carried over, and only if changed. The time and story
    // chosen in this editor are not part of the request.
    return {
      kind: 'suggested',
      // In the garage this is the signature of the administrator.
      signed: false,
      ...(isTextChanged && { text }),
      ...(isMediaChanged && { attachments: movedMedia(attachments) }),
    };
  }

  const { from_name, group_name } = post;
  return (
    <EditorFrame
      status={{ status: 'vk_suggested' }}
      onBack={leave}
      bar={
        <EditorActions
          links={
            <MoveToGarageButton
              post={post}
              seen={seen}
              hasChanges={hasChanges}
              isSigned={isSigned && story.target !== 'story'}
              buildBody={moveBody}
              hasVideo={attachments.some(({ type }) => type === 'video')}
              disabled={isPublishing}
              onMovingChange={setIsMoving}
              onMoved={(moved) => {
                // The form is finished first, as `onMovedToGarage` hands control to the parent.
                void form.finish();
                onMovedToGarage(moved);
              }}
            />
          }
        >
          {isChecking ? (
            <AppText tone="sub" centred aria-live="polite" style={styles.checking}>
              {CHECKING_OUTCOME_TEXT}
            </AppText>
          ) : (
            <BottomActionButton
              icon={Send}
              label={publishTitle(publication)}
              multiline
              disabled={isBusy}
              loading={isPublishing}
              onPress={() => void askToPublish()}
            />
          )}
        </EditorActions>
      }
      layers={
        story.mode && (
          <StoryPreviewScreen
            mode={story.mode}
            api={api}
            groupId={post.group_id || null}
            photos={story.photos}
            text={text}
            draft={story.story}
            linkSupported={storyLinkSupported}
            onChange={story.change}
            onBack={story.close}
          />
        )
      }
    >
      <AppText tone="sub">{from_name ? `${from_name} → ${group_name}` : group_name}</AppText>
      <TextCard text={written} placeholder="Текст записи..." editable={!isBusy} />
      {attachments.length > 0 && (
        <MediaEditor
          api={own}
          attachments={attachments}
          shows={() => false}
          disabled={isBusy}
          onChange={(next) => {
            // The list goes to two places: the form, which holds what will be published, and the
            // story plan, which has to follow the same attachments. Leaving out the second call
            // would let them drift apart.
            change({ attachments: next });
            story.onAttachments(next);
          }}
        />
      )}
      <View pointerEvents={isBusy ? 'none' : 'auto'} style={isBusy && styles.dimmed}>
        {story.target === 'story' ? (
          <AppText variant="note" tone="sub">
            Подпись автора к истории не применяется
          </AppText>
        ) : (
          <CheckRow
            label="Подпись автора предложения"
            checked={isSigned}
            onToggle={plan.toggleSigned}
          />
        )}
        <TimerRow timer={plan.timer} dayForm="dd.MM.yyyy" onChange={plan.changeTimer} />
        <StoryOptions
          target={story.target}
          onChoose={(target) => story.setTarget(target, plan.timer.timerEnabled)}
          summary={story.summary}
          onConfigure={story.openSettings}
        />
      </View>
      <AppText variant="note" tone="sub">
        {story.target === 'story'
          ? 'Заголовок и кнопка истории — в «Настроить». Правки текста в VK не сохранятся.'
          : 'ВКонтакте не даёт сохранять правки предложенной записи отдельно — новый текст и вложения применятся при публикации. Комментарии и подпись автора — тоже при одобрении.'}
      </AppText>
    </EditorFrame>
  );
}

const styles = StyleSheet.create({
  dimmed: { opacity: 0.5 },
  checking: { flex: 1, paddingVertical: Spacing.md },
});
