import Check from 'lucide-react-native/icons/check';
import CircleDashed from 'lucide-react-native/icons/circle-dashed';
import Save from 'lucide-react-native/icons/save';
import Send from 'lucide-react-native/icons/send';
import { useEffect, useState } from 'react';
import { useWindowDimensions } from 'react-native';
import { useKeyboardState } from 'react-native-keyboard-controller';
import { useStore } from 'zustand';
import { NO_SCHEDULING_TEXT } from '@/garage/data/scope/garageRights';
import { BarNote } from '@/post/frame/BarNote';
import { withCommunity } from '@/post/group/withCommunity';
import { describePersonalOptions } from '@/post/options/listPersonalOptions';
import type { PositionSearch } from '@/post/options/usePosition';
import { getPublishedComment, getPublishedText } from '@/post/story/storyDraft';
import { type StoryTarget, targetFromFlags } from '@/post/story/storyTarget';
import { useDraftTextValue } from '@/post/textEditor/useDraftTextValue';
import { BottomActionBar } from '@/ui/form/BottomActionBar';
import { BottomActionButton } from '@/ui/form/BottomActionButton';
import { joinSentences } from '@/ui/format/joinSentences';
import { useConfirm } from '@/ui/useConfirm';
import { warnOfNoValue } from '@/variables/variables';
import { hasContent } from '../draft/composerDraft';
import type { Composer } from '../draft/createComposer';
import { draftProblem } from '../save/saveRules';
import { useComposerEnv } from './useComposerEnv';
import type { EditorStory } from './useEditorStory';
import { useTarget } from './useTarget';

type Props = { composer: Composer; position: PositionSearch; story: EditorStory };

const post = { title: 'Отправить в VK?', yes: 'Отправить' };
const questions: Record<StoryTarget, { title: string; message: string; yes: string }> = {
  wall: { ...post, message: 'Новость будет опубликована немедленно.' },
  wall_story: { ...post, message: 'Новость и история будут опубликованы немедленно.' },
  story: {
    title: 'Опубликовать историю?',
    message: 'История будет опубликована немедленно, пост на стену не выйдет',
    yes: 'Опубликовать',
  },
};

/** Of a window that has room for the keyboard, two rows of buttons and some lines of text. */
const LEAST_HEIGHT = 700;

/** The buttons for saving and publishing. */
export function ComposerBar({ composer, position, story }: Props) {
  const ask = useConfirm();
  const { target, canChoose } = useTarget(composer);
  const env = useComposerEnv();
  const { canPublishDrafts, canPublish, profileLoaded, canUseVariables } = env;
  const { draft, task, isUploading } = useStore(composer.store);
  const problem = useDraftTextValue(
    composer.text,
    (text) => draftProblem(text, draft, target, env) ?? '',
  );
  const hasWork = useDraftTextValue(composer.text, (text) => hasContent(text, draft));

  // The buttons for publishing are hidden while the keyboard leaves little room.
  const { height } = useWindowDimensions();
  const isCramped = useKeyboardState(({ isVisible }) => isVisible) && height < LEAST_HEIGHT;
  const isBusy = task !== null;
  const canSave = !problem && target !== null && !isUploading && !isBusy;
  const { scheduleEnabled, scheduleText } = draft;
  const hasNoDays = scheduleEnabled && !scheduleText.trim();
  const isDisabled = !canSave || hasNoDays;
  const reasons = [
    problem,
    !target &&
      (canChoose
        ? 'Выберите сообщество: прежнее больше не подключено'
        : 'Пока нет сообщества, пост остаётся черновиком'),
    hasNoDays && 'Впишите дни расписания или выключите его',
    // The timer is hidden then, also for a post begun on a day of the calendar.
    draft.timerEnabled && profileLoaded && !canPublish && NO_SCHEDULING_TEXT,
  ];
  const reason = reasons.find(Boolean);

  const canSend = canPublishDrafts && !isCramped && !scheduleEnabled;

  const where = targetFromFlags(draft.editorOptions.story);
  const canShowStory = canPublish && !isCramped && where !== 'story';

  async function save(thenClose: boolean) {
    if (await position.confirmWithout()) await composer.saveDraft(false, thenClose);
  }

  async function askToSend() {
    if (!(await position.confirmWithout())) return;
    const question = questions[where];
    const lostTime = draft.timerEnabled && 'Выбранное время не учитывается.';
    const { story: published, autoCommentEnabled, auto_comment_text } = draft.editorOptions;
    const text = getPublishedText(composer.text.read(), published);
    const comment = autoCommentEnabled ? getPublishedComment(auto_comment_text, published) : null;
    const place = { groupId: target?.group_id ?? null, canUseVariables };
    const readersSee = describePersonalOptions({ ...draft.editorOptions, ...published });
    const told = joinSentences(question.message, lostTime, readersSee);
    const message = withCommunity(
      await warnOfNoValue(told, text, place, comment),
      canChoose && target?.display_name,
    );
    ask({ ...question, message }, () => void composer.saveDraft(true));
  }

  return (
    <BottomActionBar
      isSecondaryHidden={isBusy}
      footer={task === 'saving' ? <SlowSaveNote /> : hasWork && reason && <BarNote text={reason} />}
      secondaryActions={
        canSend || canShowStory ? (
          <>
            {canShowStory && (
              <BottomActionButton
                icon={CircleDashed}
                label="История"
                disabled={isUploading}
                onPress={story.openPublishing}
              />
            )}
            {canSend && (
              <BottomActionButton
                icon={Send}
                label="В VK"
                disabled={!canSave}
                onPress={askToSend}
              />
            )}
          </>
        ) : null
      }
    >
      <BottomActionButton
        icon={Save}
        label={isUploading ? 'Загрузка…' : 'Сохранить'}
        loading={isBusy}
        disabled={isDisabled}
        onPress={() => void save(false)}
      />
      <BottomActionButton
        icon={Check}
        label="Сохранить и закрыть"
        multiline
        disabled={isDisabled}
        onPress={() => void save(true)}
      />
    </BottomActionBar>
  );
}

const SLOW_MS = 4000;

/** After a lost reply, checking the outcome can take minutes: tells the user that he doesn't have to wait. */
function SlowSaveNote() {
  const [isSlow, setIsSlow] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setIsSlow(true), SLOW_MS);
    return () => clearTimeout(timer);
  }, []);
  if (!isSlow) return null;
  return (
    <BarNote text="Сервер пока не отвечает. Можно выйти: черновик сохранён, а о результате мы сообщим" />
  );
}
