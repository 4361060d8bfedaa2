import Check from 'lucide-react-native/icons/check';
import { type Ref, useImperativeHandle, useRef } from 'react';
import { Pressable, StyleSheet, Text } from 'react-native';
import { useActiveGroup } from '@/core/community/activeGroup';
import { hapticSelection } from '@/platform/haptics';
import { AppBottomSheet, type BottomSheetHandle } from '@/ui/kit/AppBottomSheet';
import { useAppTheme } from '@/ui/ThemeProvider';
import { FontFamily, FontSize, IconSize, Spacing } from '@/ui/tokens';

type Props = {
  ref?: Ref<BottomSheetHandle>;
  /** The account's active community when left out. */
  selectedGroupId?: string | null;
  /** Without it a choice changes the account's active community. */
  onSelectGroup?: (groupId: string) => void;
};

export function GroupPickerSheet({ ref, selectedGroupId, onSelectGroup }: Props) {
  const { colors } = useAppTheme();
  const { groups, activeGroupId, setActiveGroupId } = useActiveGroup();
  const sheet = useRef<BottomSheetHandle>(null);
  useImperativeHandle(ref, () => ({
    present: () => sheet.current?.present(),
    dismiss: () => sheet.current?.dismiss(),
  }));

  function select(groupId: string) {
    hapticSelection();
    (onSelectGroup ?? setActiveGroupId)(groupId);
    sheet.current?.dismiss();
  }

  const selected = selectedGroupId ?? activeGroupId;
  return (
    <AppBottomSheet ref={sheet} snapPoints={['40%', '70%']}>
      <Text accessibilityRole="header" style={[styles.title, { color: colors.text }]}>
        Группа
      </Text>
      {groups.map(({ group_id: id, display_name: name }) => {
        const isSelected = id === selected;
        return (
          <Pressable
            key={id}
            onPress={() => select(id)}
            accessibilityRole="radio"
            accessibilityLabel={name || id}
            aria-checked={isSelected}
            style={({ pressed }) => [
              styles.row,
              { borderBottomColor: colors.sep },
              pressed && styles.pressed,
            ]}
          >
            <Text
              numberOfLines={1}
              style={[styles.name, { color: isSelected ? colors.accent : colors.text }]}
            >
              {name || id}
            </Text>
            {isSelected && <Check size={IconSize.sm} color={colors.accent} />}
          </Pressable>
        );
      })}
    </AppBottomSheet>
  );
}

const styles = StyleSheet.create({
  title: { fontSize: FontSize.xl, fontFamily: FontFamily.semibold, marginBottom: Spacing.sm },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.md,
    minHeight: 48,
    borderBottomWidth: StyleSheet.hairlineWidth,
  },
  name: { flex: 1, fontSize: FontSize.lg },
  pressed: { opacity: 0.7 },
});
