/*
 * Shows how the buttons under the text field look and which of them are visible, and gives way to
 * a sub-screen while a custom button or the replacements are being edited. The switches and boxes
 * here save through the shared settings form at once, so there is no save button. Preset buttons
 * are drawn by kind from one common list, while custom ones have a component of their own. The
 * screen also looks after drafts whose button is gone.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { refreshSettings } from '@/core/settings/settings';
import { toast } from '@/core/toast';
import { useDeletedEdits } from '@/drafts/useDeletedEdits';
import type { AICustomButton } from '@/records/settings/settings';
import {
  type ButtonAppearance,
  isPresetHidden,
  PRESET_BUTTONS,
  type PresetButton,
  toggleAppearance,
  toggleHiddenPreset,
} from '@/text/tools/presetButtons';
import { AppCheckbox } from '@/ui/kit/AppCheckbox';
import { AppGroup } from '@/ui/kit/AppGroup';
import { AppText } from '@/ui/kit/AppText';
import { AppToggle } from '@/ui/kit/AppToggle';
import { SectionLabel } from '@/ui/kit/SectionLabel';
import { Spacing } from '@/ui/tokens';
import { useSettingsForm } from '../form/SettingsFormProvider';
import { SettingsSubScreen } from '../SettingsSubScreen';
import { CheckOpenRow } from './CheckOpenRow';
import { CustomButtonEditScreen } from './CustomButtonEditScreen';
import { CustomButtonRows } from './CustomButtonRows';
import { findButton, MAX_BUTTONS, toDraftId } from './customButtons';
import { ReplacementsEditScreen } from './ReplacementsEditScreen';

/**
 * An object without `button` means a new button. It is still truthy, so it opens the edit screen,
 * whereas undefined means that the list itself is shown.
 */
type Opened = { button?: AICustomButton } | 'replacements';

/** The buttons under a post's text field: which are shown, how they look, and the user's custom AI buttons. */
export function CustomButtonListScreen({ onBack }: { onBack: () => void }) {
  const [opened, setOpened] = useState<Opened>();
  const close = () => setOpened(undefined);
  // Has to stay above the early returns, since hooks must run in the same order on each render. It
  // therefore also runs while a sub-screen is open.
  useDeletedButtons();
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
      <CustomButtonRows onOpen={(button) => setOpened({ button })} />
    </SettingsSubScreen>
  );
}

/** A button is known by its content, so one that another device has changed can't be found either. */
function useDeletedButtons() {
  const { form, settings } = useSettingsForm();
  // The id for a new button must be built just as the edit screen builds it, from two empty texts,
  // or the two wouldn't mean the same draft.
  useDeletedEdits({
    kind: 'button',
    newId: toDraftId({ label: '', prompt: '' }),
    async loadIds() {
      const saved = settings?.ai_custom_buttons ?? [];
      // Buttons that are in the form but not among the saved ones exist on this phone only. They
      // are added to the refreshed list, as otherwise their drafts would look like those of
      // deleted buttons. With A saved, A and B in the form, and A and C coming from the service,
      // the ids are those of A, C and B.
      const unsaved = form.aiCustomButtons.filter((button) => findButton(saved, button) < 0);
      const { ai_custom_buttons } = await refreshSettings();
      return [...ai_custom_buttons, ...unsaved].map(toDraftId);
    },
    // From `MAX_BUTTONS` on, the list offers no way to create a button, so the notice then adds
    // that one must be deleted first.
    notice: ({ length }) =>
      `Кнопку изменили или удалили. Ваши правки ждут в новой кнопке${length < MAX_BUTTONS ? '' : ': чтобы создать её, удалите одну из остальных'}`,
  });
}

function Appearance() {
  const { form, setAndSave } = useSettingsForm();
  const { showLabel, showIcon } = form.editorButtonsAppearance;

  function change(key: keyof ButtonAppearance, value: boolean) {
    // The result is empty when the change would hide both the name and the icon. Nothing is saved
    // then, and the toast tells why the switch didn't move.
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

/**
 * Draws the presets of one kind. `onOpenReplacements` is passed for the scripts only, as that
 * group has the preset with a page of its own.
 */
function Presets({ kind, onOpenReplacements }: PresetsProps) {
  const { form, setAndSave } = useSettingsForm();
  const { aiHiddenPresets: hidden, textReplacements: pairs } = form;
  // Starts from the hidden presets it is handed rather than from `hidden` of this render.
  const toggle = (action: string) =>
    setAndSave(({ aiHiddenPresets }) => ({
      aiHiddenPresets: toggleHiddenPreset(aiHiddenPresets, action),
    }));

  return (
    <AppGroup>
      {PRESET_BUTTONS.filter((preset) => preset.kind === kind).map(
        ({ action, label, description }) => {
          // The settings store which presets are hidden, so the box shows the opposite: a preset
          // missing from that list is checked.
          const row = {
            checked: !isPresetHidden(hidden, action),
            onToggle: () => toggle(action),
          };
          // Only "replace" has something to open, and only if the parent gave a handler. The
          // others are plain boxes.
          if (action !== 'replace' || !onOpenReplacements) {
            return <AppCheckbox key={action} label={label} subtitle={description} {...row} />;
          }
          // With three pairs the subtitle starts with "Пар: 3", so the state can be seen without
          // opening the page.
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

const styles = StyleSheet.create({
  hint: { marginHorizontal: Spacing.lg, lineHeight: 20 },
});
