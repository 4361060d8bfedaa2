/*
 * Edits the name and prompt of one custom AI button in a persisted form of its own, apart from the
 * shared settings form. The outer component obtains that form and mounts the editor once it
 * exists. Saving and deleting both change the button list in the shared form through `setAndSave`,
 * then finish the draft and go back.
 */
import Check from 'lucide-react-native/icons/check';
import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { quoteName } from '@/core/community/communityNames';
import type { PersistedForm } from '@/drafts/createPersistedForm';
import { usePersistedForm } from '@/drafts/usePersistedForm';
import type { AICustomButton } from '@/records/settings/settings';
import { BottomActionBar } from '@/ui/form/BottomActionBar';
import { BottomActionButton } from '@/ui/form/BottomActionButton';
import { LongField } from '@/ui/form/LongField';
import { useLeaveForm } from '@/ui/form/useLeaveForm';
import { AppButton } from '@/ui/kit/AppButton';
import { SettingsScreenLayout } from '@/ui/settings/SettingsScreenLayout';
import { Spacing } from '@/ui/tokens';
import { useConfirm } from '@/ui/useConfirm';
import { useSettingsForm } from '../form/SettingsFormProvider';
import { findButton, MAX_BUTTONS, replaceOrAddButton, toDraftId } from './customButtons';

type Props = {
  /** Undefined for a new button. */
  button?: AICustomButton;
  onBack: () => void;
};

/**
 * Only these two are edited here; whether the button is shown is switched in the list.
 */
type Fields = Pick<AICustomButton, 'label' | 'prompt'>;

/** Creates, edits or deletes a custom AI button. */
export function CustomButtonEditScreen(props: Props) {
  const { label = '', prompt = '' } = props.button ?? {};
  // The draft's id is made from the button's content as it was opened, not from the edited texts.
  // A new button gets the id of two empty texts, which the list screen passes as `newId`.
  const id = toDraftId({ label, prompt });
  const form = usePersistedForm<Fields>('button', id, () => ({ label, prompt }));
  // Nothing is drawn while the persisted form isn't available yet.
  return form ? <Editor {...props} form={form} /> : null;
}

/**
 * A component of its own because its hooks need an existing form, and hooks can't be called
 * conditionally.
 */
function Editor({ button, onBack, form }: Props & { form: PersistedForm<Fields> }) {
  const { form: settings, setAndSave } = useSettingsForm();
  const askFirst = useConfirm();
  const { label, prompt } = useStore(form.store);
  const { change } = form;
  const leave = useLeaveForm(form, onBack);

  function save() {
    // Neither text can be empty here: the save button is disabled while either of them is blank
    // after trimming.
    const next = { label: label.trim(), prompt: prompt.trim() };
    const savedText = button ? 'Кнопка обновлена' : 'Кнопка создана';
    // The callback works on the list it is handed, not on the one from this render. The original
    // `button` goes along with the new texts, so that the entry to replace can be found; without
    // it there is none to replace.
    setAndSave(
      ({ aiCustomButtons }) => ({
        aiCustomButtons: replaceOrAddButton(aiCustomButtons, button, next),
      }),
      // Above the limit the buttons aren't saved yet, which the list explains.
      settings.aiCustomButtons.length > MAX_BUTTONS ? undefined : savedText,
    );
    // Closes at once, without waiting for the outcome of the saving.
    close();
  }

  // For when the edits are done with: it finishes the draft before going back. The back button
  // uses `leave` instead, where the edits may still be unsaved.
  function close() {
    void form.finish();
    onBack();
  }

  // Takes the button as it was opened. The edited texts wouldn't do, as the list is searched by
  // content and still holds the old ones.
  function remove(removed: AICustomButton) {
    setAndSave(({ aiCustomButtons }) => {
      // Removing by position takes away one entry even if two read the same. If the button isn't
      // found, the position is negative, no index equals it and the list keeps all its entries.
      const position = findButton(aiCustomButtons, removed);
      return { aiCustomButtons: aiCustomButtons.filter((_, index) => index !== position) };
    }, 'Кнопка удалена');
    close();
  }

  return (
    <SettingsScreenLayout
      title={button ? 'Редактировать кнопку' : 'Новая кнопка'}
      onBack={leave}
      keyboard
      footer={
        <BottomActionBar>
          <BottomActionButton
            icon={Check}
            label="Сохранить"
            disabled={!label.trim() || !prompt.trim()}
            onPress={save}
          />
        </BottomActionBar>
      }
    >
      <View style={styles.fields}>
        <LongField
          label="Название"
          placeholder="Название кнопки"
          max={12}
          autoCapitalize="none"
          autoCorrect={false}
          value={label}
          onChangeText={(text) => change({ label: text })}
        />
        <LongField
          label="Промт"
          placeholder="Системный промт для ИИ..."
          max={2000}
          canPaste
          multiline
          value={prompt}
          onChangeText={(text) => change({ prompt: text })}
          style={styles.prompt}
        />
        {button && (
          <AppButton
            title="Удалить"
            variant="danger"
            onPress={() =>
              askFirst(
                {
                  title: 'Удалить кнопку?',
                  message: `Кнопка ${quoteName(label)} будет удалена`,
                  yes: 'Удалить',
                  isDestructive: true,
                },
                () => remove(button),
              )
            }
          />
        )}
      </View>
    </SettingsScreenLayout>
  );
}

const styles = StyleSheet.create({
  fields: { gap: Spacing.lg, paddingHorizontal: Spacing.lg },
  prompt: { minHeight: 120 },
});
