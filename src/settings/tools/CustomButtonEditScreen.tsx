import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import type { PersistedForm } from '@/drafts/createPersistedForm';
import { useLeaveForm } from '@/drafts/useLeaveForm';
import { usePersistedForm } from '@/drafts/usePersistedForm';
import type { AICustomButton } from '@/records/settings/settings';
import { LongField } from '@/ui/form/LongField';
import { AppButton } from '@/ui/kit/AppButton';
import { SettingsScreenLayout } from '@/ui/settings/SettingsScreenLayout';
import { Spacing } from '@/ui/tokens';
import { useConfirm } from '@/ui/useConfirm';
import { useSettingsForm } from '../form/SettingsFormProvider';
import { isButton, MAX_BUTTONS, withButton } from './customButtons';

type Props = {
  /** Without it a new one is made. */
  button?: AICustomButton;
  onBack: () => void;
};

type Fields = Pick<AICustomButton, 'label' | 'prompt'>;

/** The form of one own AI button. */
export function CustomButtonEditScreen(props: Props) {
  const { label = '', prompt = '' } = props.button ?? {};
  const form = usePersistedForm<Fields>('button', `${label}\n${prompt}`, () => ({ label, prompt }));
  return form ? <Editor {...props} form={form} /> : null;
}

function Editor({ button, onBack, form }: Props & { form: PersistedForm<Fields> }) {
  const { form: settings, setAndSave } = useSettingsForm();
  const askFirst = useConfirm();
  const { label, prompt } = useStore(form.store);
  const { change } = form;
  const leave = useLeaveForm(form, onBack);

  function save() {
    const next = { label: label.trim(), prompt: prompt.trim() };
    const told = button ? 'Кнопка обновлена' : 'Кнопка создана';
    setAndSave(
      ({ aiCustomButtons }) => ({ aiCustomButtons: withButton(aiCustomButtons, button, next) }),
      // With one too many it waits, as the list says.
      settings.aiCustomButtons.length > MAX_BUTTONS ? undefined : told,
    );
    close();
  }

  function close() {
    void form.finish();
    onBack();
  }

  function remove(removed: AICustomButton) {
    setAndSave(({ aiCustomButtons }) => {
      const place = aiCustomButtons.findIndex(isButton(removed));
      return { aiCustomButtons: aiCustomButtons.filter((_, index) => index !== place) };
    }, 'Кнопка удалена');
    close();
  }

  return (
    <SettingsScreenLayout
      title={button ? 'Редактировать кнопку' : 'Новая кнопка'}
      onBack={leave}
      keyboard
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
        <AppButton title="Сохранить" disabled={!label.trim() || !prompt.trim()} onPress={save} />
        {button && (
          <AppButton
            title="Удалить"
            variant="danger"
            onPress={() =>
              askFirst(
                {
                  title: 'Удалить кнопку?',
                  message: `Кнопка «${label}» будет удалена`,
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
