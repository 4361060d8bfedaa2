import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { SettingsForm } from '@/core/settings/settingsForm';
import { toast } from '@/core/toast';
import type { AICustomButton } from '@/records/settings/settings';
import {
  type ButtonAppearance,
  isPresetHidden,
  PRESET_BUTTONS,
  type PresetButton,
  toggleAppearance,
  toggleHiddenPreset,
} from '@/text/tools/presetButtons';
import { AppButton } from '@/ui/kit/AppButton';
import { AppCheckbox } from '@/ui/kit/AppCheckbox';
import { AppGroup } from '@/ui/kit/AppGroup';
import { AppText } from '@/ui/kit/AppText';
import { AppToggle } from '@/ui/kit/AppToggle';
import { SectionLabel } from '@/ui/kit/SectionLabel';
import { cutText } from '@/ui/text/cutText';
import { Spacing } from '@/ui/tokens';
import { useSettingsForm } from '../form/SettingsFormProvider';
import { SettingsSubScreen } from '../SettingsSubScreen';
import { CheckOpenRow } from './CheckOpenRow';
import { CustomButtonEditScreen } from './CustomButtonEditScreen';
import { isButton, MAX_BUTTONS } from './customButtons';
import { ReplacementsEditScreen } from './ReplacementsEditScreen';

type Opened = { button?: AICustomButton } | 'replacements';

/** Which tools stand under a post text, how they look, and the user's own. */
export function CustomButtonListScreen({ onBack }: { onBack: () => void }) {
  const [opened, setOpened] = useState<Opened>();
  const close = () => setOpened(undefined);
  if (opened === 'replacements') return <ReplacementsEditScreen onBack={close} />;
  if (opened) return <CustomButtonEditScreen button={opened.button} onBack={close} />;
  return (
    <SettingsSubScreen title="Кнопки под текстовым вводом" onBack={onBack} guard={false}>
      <AppText variant="note" tone="sub" style={styles.hint}>
        Галочка показывает кнопку на панели редактора. Снятая галочка прячет её, не удаляя.
      </AppText>
      <SectionLabel>Вид кнопок</SectionLabel>
      <Appearance />
      <SectionLabel>Скрипты · без ИИ</SectionLabel>
      <Presets kind="script" onOpenReplacements={() => setOpened('replacements')} />
      <SectionLabel>ИИ · встроенные</SectionLabel>
      <Presets kind="ai" />
      <SectionLabel>ИИ · свои кнопки</SectionLabel>
      <OwnButtons onOpen={(button) => setOpened({ button })} />
    </SettingsSubScreen>
  );
}

function Appearance() {
  const { form, setAndSave } = useSettingsForm();
  const { showLabel, showIcon } = form.editorButtonsAppearance;

  function change(key: keyof ButtonAppearance, value: boolean) {
    const next = toggleAppearance(form.editorButtonsAppearance, key, value);
    if (next) setAndSave({ editorButtonsAppearance: next });
    else toast.info('Нельзя скрыть и название, и значок: кнопки станут пустыми');
  }

  return (
    <AppGroup>
      <AppToggle
        title="Показывать название"
        subtitle={showLabel ? 'Название и значок' : 'Только значок'}
        value={showLabel}
        onValueChange={(isOn) => change('showLabel', isOn)}
      />
      <AppToggle
        title="Показывать значок"
        subtitle={showIcon ? 'У своих кнопок — искорки' : 'Только название'}
        value={showIcon}
        onValueChange={(isOn) => change('showIcon', isOn)}
      />
    </AppGroup>
  );
}

type PresetsProps = { kind: PresetButton['kind']; onOpenReplacements?: () => void };

function Presets({ kind, onOpenReplacements }: PresetsProps) {
  const { form, setAndSave } = useSettingsForm();
  const { aiHiddenPresets: hidden, textReplacements: pairs } = form;
  const toggle = (action: string) =>
    setAndSave(({ aiHiddenPresets }) => ({
      aiHiddenPresets: toggleHiddenPreset(aiHiddenPresets, action),
    }));

  return (
    <AppGroup>
      {PRESET_BUTTONS.filter((preset) => preset.kind === kind).map(
        ({ action, label, description }) => {
          const row = {
            checked: !isPresetHidden(hidden, action),
            onToggle: () => toggle(action),
          };
          if (action !== 'replace' || !onOpenReplacements) {
            return <AppCheckbox key={action} label={label} subtitle={description} {...row} />;
          }
          const state = pairs.length > 0 ? `Пар: ${pairs.length}` : 'Пары не заданы';
          return (
            <CheckOpenRow
              key={action}
              title={label}
              subtitle={`${state} · нажмите, чтобы настроить`}
              onOpen={onOpenReplacements}
              {...row}
            />
          );
        },
      )}
    </AppGroup>
  );
}

function OwnButtons({ onOpen }: { onOpen: (button?: AICustomButton) => void }) {
  const { form, setAndSave } = useSettingsForm();
  const buttons = form.aiCustomButtons;
  const toggle = (switched: AICustomButton) =>
    setAndSave(({ aiCustomButtons }: SettingsForm) => ({
      aiCustomButtons: aiCustomButtons.map((button) =>
        isButton(switched)(button) ? { ...button, enabled: switched.enabled === false } : button,
      ),
    }));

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
              subtitle={subtitleOf(button)}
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

function subtitleOf({ prompt, enabled }: AICustomButton): string {
  const start = prompt.length > 80 ? `${cutText(prompt, 80)}...` : prompt;
  return enabled === false ? `Спрятана · ${start}` : `${start} · нажмите, чтобы изменить`;
}

const styles = StyleSheet.create({
  hint: { marginHorizontal: Spacing.lg, lineHeight: 20 },
  create: { padding: Spacing.lg },
});
