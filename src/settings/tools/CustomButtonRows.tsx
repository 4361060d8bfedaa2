/*
 * Lists the custom buttons from the shared settings form and saves a change of visibility at once.
 * Editing and creating are left to the parent through `onOpen`. The number of buttons decides what
 * stands around the list: a hint when there are none, a way to create one below the limit, and a
 * warning above it.
 */
import { StyleSheet, View } from 'react-native';
import type { SettingsForm } from '@/core/settings/settingsForm';
import type { AICustomButton } from '@/records/settings/settings';
import { cutText } from '@/ui/format/cutText';
import { AppButton } from '@/ui/kit/AppButton';
import { AppGroup } from '@/ui/kit/AppGroup';
import { AppText } from '@/ui/kit/AppText';
import { Spacing } from '@/ui/tokens';
import { useSettingsForm } from '../form/SettingsFormProvider';
import { CheckOpenRow } from './CheckOpenRow';
import { findButton, MAX_BUTTONS } from './customButtons';

type Props = {
  /** Without a button it creates a new one. */
  onOpen: (button?: AICustomButton) => void;
};

/** The user's custom AI buttons: a tap edits one, its box shows or hides it. */
export function CustomButtonRows({ onOpen }: Props) {
  const { form, setAndSave } = useSettingsForm();
  const buttons = form.aiCustomButtons;
  // Only `enabled: false` means hidden; a button without the field counts as shown. So true or
  // undefined becomes false, and false becomes true.
  const toggle = (switched: AICustomButton) =>
    setAndSave(({ aiCustomButtons }: SettingsForm) => {
      // Found by content but changed by position, so that of two buttons that read the same only
      // one is switched.
      const position = findButton(aiCustomButtons, switched);
      return {
        aiCustomButtons: aiCustomButtons.map((button, index) =>
          index === position ? { ...button, enabled: switched.enabled === false } : button,
        ),
      };
    });

  // At exactly `MAX_BUTTONS` neither the warning nor the create button appears. The create button
  // calls `onOpen` without arguments through a function of its own, as otherwise the press event
  // could be taken for a button to edit.
  return (
    <>
      {buttons.length === 0 ? (
        <AppText tone="sub" style={styles.hint}>
          Своих кнопок пока нет. Кнопка — это подпись и задание для ИИ, например «Добавь эмодзи».
        </AppText>
      ) : (
        <AppGroup>
          {buttons.map((button, index) => (
            <CheckOpenRow
              // biome-ignore lint/suspicious/noArrayIndexKey: two of them may read the same.
              key={`${index} ${button.label}`}
              title={button.label}
              subtitle={describeButton(button)}
              checked={button.enabled !== false}
              onToggle={() => toggle(button)}
              onOpen={() => onOpen(button)}
            />
          ))}
        </AppGroup>
      )}
      {buttons.length > MAX_BUTTONS && (
        <AppText tone="err" style={styles.hint}>
          {`Сохранить можно только ${MAX_BUTTONS} кнопки, а ещё одну добавили на другом устройстве. Удалите лишнюю.`}
        </AppText>
      )}
      {buttons.length < MAX_BUTTONS && (
        <View style={styles.create}>
          <AppButton title="Создать кнопку" fullWidth={false} onPress={() => onOpen()} />
        </View>
      )}
    </>
  );
}

function describeButton({ prompt, enabled }: AICustomButton): string {
  // A prompt of 80 characters is shown whole, while one of 81 is cut and gets dots.
  const start = prompt.length > 80 ? `${cutText(prompt, 80)}...` : prompt;
  // A hidden button starts with its state, and a shown one ends with the advice to tap it.
  return enabled === false ? `Спрятана · ${start}` : `${start} · нажмите, чтобы изменить`;
}

const styles = StyleSheet.create({
  hint: { marginHorizontal: Spacing.lg, lineHeight: 20 },
  create: { padding: Spacing.lg },
});
