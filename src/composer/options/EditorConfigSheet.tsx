import { StyleSheet, View } from 'react-native';
import { AppGroup } from '@/ui/kit/AppGroup';
import { AppLink } from '@/ui/kit/AppLink';
import { AppText } from '@/ui/kit/AppText';
import { AppToggle } from '@/ui/kit/AppToggle';
import { SectionLabel } from '@/ui/kit/SectionLabel';
import { ValueSheet } from '@/ui/sheets/ValueSheet';
import { Spacing } from '@/ui/tokens';
import { type ConfigKey, configSections, type EditorConfig } from './editorConfig';

type Props = {
  isOpen: boolean;
  onClose: () => void;
  config: EditorConfig;
  onToggle: (key: ConfigKey) => void;
  /** Options that this garage doesn't allow. */
  hiddenKeys: readonly ConfigKey[];
  timerLabel?: string;
};

/** The sheet where the user chooses which buttons and options the composer shows. */
export function EditorConfigSheet({
  isOpen,
  onClose,
  config,
  onToggle,
  hiddenKeys,
  timerLabel,
}: Props) {
  return (
    <ValueSheet
      value={isOpen || undefined}
      onClose={onClose}
      snapPoints={['70%', '90%']}
      topBar={
        <>
          <AppText variant="heading" accessibilityRole="header" style={styles.title}>
            Настройки редактора
          </AppText>
          <AppLink title="Готово" onPress={onClose} />
        </>
      }
    >
      {() => (
        <View style={styles.sections}>
          {configSections.map(({ title, labels }) => (
            <View key={title}>
              <SectionLabel>{title}</SectionLabel>
              <AppGroup>
                {(Object.entries(labels) as [ConfigKey, string][])
                  .filter(([key]) => !hiddenKeys.includes(key))
                  .map(([key, label]) => (
                    <AppToggle
                      key={key}
                      title={key === 'timer' ? (timerLabel ?? label) : label}
                      value={config[key]}
                      onValueChange={() => onToggle(key)}
                    />
                  ))}
              </AppGroup>
            </View>
          ))}
        </View>
      )}
    </ValueSheet>
  );
}

// `AppGroup` has a margin of its own, so the sheet's padding is undone.
const styles = StyleSheet.create({
  title: { flexShrink: 1 },
  sections: { marginHorizontal: -Spacing.lg },
});
