/*
 * Shows the target community as a line of text that doubles as a button when it may be changed. A
 * press presents the picker sheet through a ref, and the sheet passes the chosen id straight to
 * onChange. Nothing is stored here: the new name appears once the parent passes it in.
 */
import { useRef } from 'react';
import { Pressable, StyleSheet, Text } from 'react-native';
import { hapticLight } from '@/platform/haptics';
import type { BottomSheetHandle } from '@/ui/kit/AppBottomSheet';
import { useAppTheme } from '@/ui/ThemeProvider';
import { FontFamily, FontSize, Spacing } from '@/ui/tokens';
import { GroupPickerSheet } from './GroupPickerSheet';

type Props = {
  groupId?: string | null;
  name: string;
  /**
   * When false, the line is plain text to a screen reader, the word for changing is gone and the
   * picker isn't mounted.
   */
  canChange: boolean;
  /**
   * Blocks the press for now but keeps the look and the role of a button.
   */
  disabled?: boolean;
  onChange: (groupId: string) => void;
};

/** Says where a post goes, and lets the user choose another community where there is a choice. */
export function GroupChoice({ groupId, name, canChange, disabled, onChange }: Props) {
  const { colors } = useAppTheme();
  const picker = useRef<BottomSheetHandle>(null);
  return (
    <>
      <Pressable
        onPress={() => {
          hapticLight();
          // The ref is filled only while the picker is mounted, which canChange decides.
          picker.current?.present();
        }}
        disabled={!canChange || disabled}
        accessibilityRole={canChange ? 'button' : 'text'}
        accessibilityLabel={`Группа публикации: ${name}${canChange ? '. Сменить группу' : ''}`}
        style={({ pressed }) => [styles.line, pressed && styles.pressed]}
      >
        <Text numberOfLines={2} style={[styles.name, { color: colors.sub }]}>
          {'В: '}
          <Text style={{ color: colors.text }}>{name}</Text>
        </Text>
        {canChange && <Text style={[styles.change, { color: colors.accent }]}>Сменить</Text>}
      </Pressable>
      {canChange && (
        <GroupPickerSheet ref={picker} selectedGroupId={groupId} onSelectGroup={onChange} />
      )}
    </>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'center', gap: Spacing.md, minHeight: 44 },
  pressed: { opacity: 0.7 },
  name: { flex: 1, fontSize: FontSize.lg },
  change: { fontSize: FontSize.body, fontFamily: FontFamily.medium },
});
