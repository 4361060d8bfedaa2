import { useRef } from 'react';
import { Pressable, StyleSheet, Text } from 'react-native';
import { GroupPickerSheet } from '@/composer/shared/GroupPickerSheet';
import { hapticLight } from '@/platform/haptics';
import type { BottomSheetHandle } from '@/ui/kit/AppBottomSheet';
import { useAppTheme } from '@/ui/ThemeProvider';
import { FontFamily, FontSize, Spacing } from '@/ui/tokens';
import { moveToGroup } from '../session/moveToGroup';
import type { PostEditor } from './usePostEditor';

/** Says where the post goes; one that has not gone out yet can be moved to another community. */
export function GroupLine({ editor }: { editor: PostEditor }) {
  const { colors } = useAppTheme();
  const picker = useRef<BottomSheetHandle>(null);
  const { session, env, groupName, canChangeGroup, isBusy } = editor;

  function select(groupId: string) {
    if (canChangeGroup && groupId !== env.groupId) void moveToGroup(session, groupId);
  }

  return (
    <>
      <Pressable
        onPress={() => {
          hapticLight();
          picker.current?.present();
        }}
        disabled={!canChangeGroup || isBusy}
        accessibilityRole={canChangeGroup ? 'button' : 'text'}
        accessibilityLabel={`Группа публикации: ${groupName || 'не выбрана'}${canChangeGroup ? '. Сменить группу' : ''}`}
        style={({ pressed }) => [styles.line, pressed && styles.pressed]}
      >
        <Text numberOfLines={2} style={[styles.name, { color: colors.sub }]}>
          {'В: '}
          <Text style={{ color: colors.text }}>{groupName || 'Группа не выбрана'}</Text>
        </Text>
        {canChangeGroup && <Text style={[styles.change, { color: colors.accent }]}>Сменить</Text>}
      </Pressable>
      {canChangeGroup && (
        <GroupPickerSheet
          ref={picker}
          selectedGroupId={env.groupId ?? undefined}
          onSelectGroup={select}
        />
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
