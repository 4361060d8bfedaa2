import Check from 'lucide-react-native/icons/check';
import CircleDashed from 'lucide-react-native/icons/circle-dashed';
import Eye from 'lucide-react-native/icons/eye';
import Save from 'lucide-react-native/icons/save';
import Send from 'lucide-react-native/icons/send';
import Trash from 'lucide-react-native/icons/trash-2';
import { useKeyboardState } from 'react-native-keyboard-controller';
import { NO_SCHEDULING_TEXT } from '@/garage/data/scope/garageRights';
import { BarLinks } from '@/post/frame/BarLinks';
import { BarNote } from '@/post/frame/BarNote';
import { useOpenVkEntity } from '@/text/links/useOpenVkEntity';
import { BottomActionBar } from '@/ui/form/BottomActionBar';
import { BottomActionButton } from '@/ui/form/BottomActionButton';
import { AppLink } from '@/ui/kit/AppLink';
import { hasStoryLinks, StoryLinks } from './StoryLinks';
import type { GarageStory } from './useGarageStory';
import { usePostActions } from './usePostActions';
import type { PostEditor } from './usePostEditor';
import type { Series } from './useSeries';

type Props = { editor: PostEditor; story: GarageStory; series: Series; onPreview: () => void };

/** The actions for the post: the main ones as buttons, the others as links below. */
export function EditorBar({ editor, story, series, onPreview }: Props) {
  const { openRef } = useOpenVkEntity();
  const actions = usePostActions(editor, series);
  const isTyping = useKeyboardState(({ isVisible }) => isVisible);
  const { item, isOpenStatus, isSent, canSend, isUnsaved, isSaving, isUploading, isBusy } = editor;
  const problem = isSent ? '' : editor.problem;
  const note = problem || (isSent ? '' : editor.adProblem);
  if (isTyping) return null;
  const storyLinks = <StoryLinks editor={editor} story={story} />;
  const { source_url: source } = item;
  const previewLink = isOpenStatus && (
    <AppLink tone="sub" title="Предпросмотр" onPress={onPreview} />
  );
  const sourceLink = source ? (
    <AppLink tone="sub" title="Источник" onPress={() => void openRef(source)} />
  ) : null;
  if (!editor.isEditable) {
    return previewLink || sourceLink || hasStoryLinks(story) || isUnsaved ? (
      <BottomActionBar>
        <BarLinks>
          {isUnsaved && <BarNote text={describeLostRight(editor.env)} />}
          {previewLink}
          {sourceLink}
          {storyLinks}
        </BarLinks>
      </BottomActionBar>
    ) : null;
  }

  const removeLabel = editor.env.trashEnabled ? 'В корзину' : 'Удалить';
  const offersSave = !isOpenStatus && !isSent && (isSaving || editor.needsSave);
  const areThree = !isOpenStatus && (offersSave || canSend);

  const saveButton = (
    <BottomActionButton
      icon={Save}
      narrow={areThree}
      label={isUploading ? 'Загрузка…' : 'Сохранить'}
      loading={isSaving}
      disabled={isBusy || !isUnsaved || problem !== ''}
      onPress={() => void actions.save(false)}
    />
  );
  const sendButton = (
    <BottomActionButton
      icon={item.story_only ? CircleDashed : Send}
      narrow={areThree}
      label={isUploading ? 'Загрузка…' : actions.sendLabel}
      disabled={isBusy || isUnsaved || problem !== ''}
      onPress={actions.send}
    />
  );
  const removeButton = (
    <BottomActionButton
      icon={Trash}
      narrow={areThree}
      label={removeLabel}
      tone="danger"
      disabled={isBusy}
      onPress={actions.remove}
    />
  );
  const removeLink = (
    <AppLink tone="err" title={removeLabel} disabled={isBusy} onPress={actions.remove} />
  );

  return (
    <BottomActionBar
      footer={
        <BarLinks>
          {previewLink}
          {isOpenStatus && canSend && (
            <AppLink
              tone="sub"
              title={actions.sendLabel}
              disabled={isBusy || isUnsaved || problem !== ''}
              onPress={actions.send}
            />
          )}
          {(isOpenStatus || (offersSave && canSend)) && removeLink}
          {sourceLink}
          {item.status === 'failed' && editor.env.canPublish && (
            <AppLink
              tone="sub"
              title={isUploading ? 'Загрузка…' : 'Повторить'}
              disabled={isBusy || isUnsaved || problem !== ''}
              onPress={actions.retry}
            />
          )}
          {storyLinks}
          {note !== '' && <BarNote text={note} />}
          {!note && isOpenStatus && canSend && isUnsaved && (
            <BarNote text="Сначала сохраните изменения" />
          )}
        </BarLinks>
      }
    >
      {isOpenStatus ? (
        <>
          {saveButton}
          <BottomActionButton
            icon={Check}
            label="Сохранить и закрыть"
            multiline
            disabled={isBusy || (isUnsaved && problem !== '')}
            onPress={() => void actions.save(true)}
          />
        </>
      ) : (
        <>
          {!(isSent && item.story_only) && (
            <BottomActionButton
              icon={Eye}
              narrow={areThree}
              label="Предпросмотр"
              onPress={onPreview}
            />
          )}
          {offersSave && saveButton}
          {canSend && sendButton}
          {!(offersSave && canSend) && removeButton}
        </>
      )}
    </BottomActionBar>
  );
}

/** The right to change the post has gone while the user was typing. */
function describeLostRight({ canPublish, profileLoaded }: PostEditor['env']): string {
  const reason = profileLoaded && !canPublish ? ` ${NO_SCHEDULING_TEXT}` : '';
  return `Правки пока не сохранить, они останутся на этом телефоне.${reason}`;
}
