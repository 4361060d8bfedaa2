/*
 * Shows the community a post is for, or that none is chosen yet, and opens the picker sheet on a
 * press. The sheet is reached through one ref, which may come from the parent, so that the parent
 * can open the same sheet without a press here. The chosen id goes directly to onChange, and the
 * parent passes the new name back.
 */
import { type RefObject, useRef } from 'react';
import { StyleSheet, Text } from 'react-native';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import type { BottomSheetHandle } from '@/ui/sheets/AppBottomSheet';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Spacing } from '@/ui/tokens';
import { GroupPickerSheet } from './GroupPickerSheet';

type Props = {
  groupId?: string | null;
  /** Null while none is chosen. */
  name: string | null;
  /** Lets the parent open the choice. */
  picker?: RefObject<BottomSheetHandle | null>;
  /**
   * When false, the sheet isn't mounted, so a parent's ref stays empty and can't open anything.
   */
  canChange: boolean;
  disabled?: boolean;
  onChange: (groupId: string) => void;
};

/** Names the community that a post is for, and lets the user choose another one. */
export function GroupChoice({ groupId, name, canChange, disabled, onChange, ...given }: Props) {
  const { ink } = useAppTheme();
  // Created even when the parent gives a ref, because a hook can't be called conditionally.
  const own = useRef<BottomSheetHandle>(null);
  const picker = given.picker ?? own;
  return (
    <>
      <AppPress
        onPress={() => picker.current?.present()}
        disabled={!canChange || disabled}
        ownLook={!canChange}
        accessibilityRole={canChange ? 'button' : 'text'}
        accessibilityLabel={`Группа публикации: ${name ?? 'не выбрана'}${canChange ? '. Сменить группу' : ''}`}
        style={styles.line}
      >
        <AppText variant="row" tone="sub" numberOfLines={2} style={styles.name}>
          {'В: '}
          <Text style={{ color: ink.text }}>{name ?? 'Группа не выбрана'}</Text>
        </AppText>
        {canChange && (
          <AppText weight="medium" tone="accent">
            Сменить
          </AppText>
        )}
      </AppPress>
      {canChange && (
        <GroupPickerSheet ref={picker} selectedGroupId={groupId} onSelectGroup={onChange} />
      )}
    </>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'center', gap: Spacing.md, minHeight: 44 },
  name: { flex: 1 },
});
