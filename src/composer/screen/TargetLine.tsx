import { useEffect, useRef } from 'react';
import { Pressable, StyleSheet, Text } from 'react-native';
import { hapticLight } from '@/platform/haptics';
import type { BottomSheetHandle } from '@/ui/kit/AppBottomSheet';
import { useAppTheme } from '@/ui/ThemeProvider';
import { FontFamily, FontSize, Spacing } from '@/ui/tokens';
import type { Composer } from '../draft/createComposer';
import { GroupPickerSheet } from '../shared/GroupPickerSheet';
import { useTarget } from './useTarget';

/** Says where the post will go, and lets the user choose another community. */
export function TargetLine({ composer }: { composer: Composer }) {
  const { colors } = useAppTheme();
  const picker = useRef<BottomSheetHandle>(null);
  const { target, canChoose } = useTarget(composer);
  const id = target?.group_id;

  useEffect(() => {
    if (id) composer.setCommunity(id);
  }, [composer, id]);

  if (!target) return null;
  return (
    <>
      <Pressable
        onPress={() => {
          hapticLight();
          picker.current?.present();
        }}
        disabled={!canChoose}
        accessibilityRole="button"
        style={({ pressed }) => [styles.line, pressed && styles.pressed]}
      >
        <Text numberOfLines={2} style={[styles.name, { color: colors.sub }]}>
          {'В: '}
          <Text style={{ color: colors.text }}>{target.display_name || target.group_id}</Text>
        </Text>
        {canChoose && <Text style={[styles.change, { color: colors.accent }]}>Сменить</Text>}
      </Pressable>
      <GroupPickerSheet ref={picker} selectedGroupId={id} onSelectGroup={composer.chooseGroup} />
    </>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'center', gap: Spacing.md, minHeight: 44 },
  pressed: { opacity: 0.7 },
  name: { flex: 1, fontSize: FontSize.lg },
  change: { fontSize: FontSize.body, fontFamily: FontFamily.medium },
});
