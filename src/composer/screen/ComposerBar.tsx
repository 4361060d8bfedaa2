import Check from 'lucide-react-native/icons/check';
import Save from 'lucide-react-native/icons/save';
import Send from 'lucide-react-native/icons/send';
import { View } from 'react-native';
import { KeyboardStickyView, useKeyboardState } from 'react-native-keyboard-controller';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useStore } from 'zustand';
import { showAlert } from '@/platform/alert';
import { BarNote } from '@/post/fields/BarNote';
import { useDraftTextValue } from '@/post/text/useDraftTextValue';
import { BottomActionBar } from '@/ui/kit/BottomActionBar';
import { BottomActionButton } from '@/ui/kit/BottomActionButton';
import { useScreenInsets } from '@/ui/layout/ScreenInsetsScope';
import { hasContent } from '../draft/composerDraft';
import type { Composer } from '../draft/createComposer';
import { draftProblem } from '../draft/saveRules';
import { SlowSaveNote } from './SlowSaveNote';
import { useComposerEnv } from './useComposerEnv';
import { useTarget } from './useTarget';

type Props = { composer: Composer; onHeight: (height: number) => void };

/** Saves and sends; above the keyboard too. */
export function ComposerBar({ composer, onHeight }: Props) {
  const { bottom: windowBottom } = useSafeAreaInsets();
  const { bottom } = useScreenInsets();
  const { target, canChoose } = useTarget(composer);
  const { isShared } = useComposerEnv();
  const { draft, task, isUploading } = useStore(composer.store);
  const problem = useDraftTextValue(composer.text, (text) => draftProblem(text, draft) ?? '');
  const hasWork = useDraftTextValue(composer.text, (text) => hasContent(text, draft));

  // Then there is little room, and nobody sends in the middle of a word.
  const isTyping = useKeyboardState(({ isVisible }) => isVisible);
  const isBusy = task !== null;
  const canSave = !problem && target !== null && !isUploading && !isBusy;
  const { scheduleEnabled, scheduleText } = draft;
  const hasNoDays = scheduleEnabled && !scheduleText.trim();
  const isDisabled = !canSave || hasNoDays;
  const reasons = [
    problem,
    !target && canChoose && 'Выберите сообщество: прежнее больше не подключено',
    hasNoDays && 'Впишите дни расписания или выключите его',
  ];
  const reason = reasons.find(Boolean);

  const canSend = !isShared && !isTyping && !isBusy && !scheduleEnabled;

  function askToSend() {
    showAlert('Отправить в VK?', 'Новость будет опубликована немедленно.', [
      { text: 'Отмена', style: 'cancel' },
      { text: 'Отправить', onPress: () => void composer.saveDraft(true) },
    ]);
  }

  return (
    <KeyboardStickyView offset={{ opened: windowBottom }}>
      <View onLayout={({ nativeEvent }) => onHeight(nativeEvent.layout.height)}>
        <BottomActionBar
          bottomInset={bottom}
          footer={
            task === 'saving' ? <SlowSaveNote /> : hasWork && reason && <BarNote text={reason} />
          }
          secondaryActions={
            canSend ? (
              <BottomActionButton
                icon={Send}
                label="В VK"
                disabled={!canSave}
                onPress={askToSend}
              />
            ) : null
          }
        >
          <BottomActionButton
            icon={Save}
            label={isUploading ? 'Загрузка…' : 'Сохранить'}
            loading={isBusy}
            disabled={isDisabled}
            onPress={() => void composer.saveDraft(false, false)}
          />
          <BottomActionButton
            icon={Check}
            label="Сохранить и закрыть"
            multiline
            disabled={isDisabled}
            onPress={() => void composer.saveDraft(false)}
          />
        </BottomActionBar>
      </View>
    </KeyboardStickyView>
  );
}
