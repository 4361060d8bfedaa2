/*
 * Shows which community is active and lets the user change it through `useActiveGroup`, so neither
 * the settings form nor its saving is involved. A short list has a row for every group, and a
 * press on a row makes that group active. A longer list shrinks to the active group and a row for
 * choosing another, and both of these open `GroupPickerSheet` instead of setting the id here.
 */
import { useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { useActiveGroup } from '@/core/community/activeGroup';
import { describeNamesake } from '@/core/community/communityNames';
import { GroupPickerSheet } from '@/post/group/GroupPickerSheet';
import { AppGroup } from '@/ui/kit/AppGroup';
import { AppRow } from '@/ui/kit/AppRow';
import { AppText } from '@/ui/kit/AppText';
import { SectionLabel } from '@/ui/kit/SectionLabel';
import type { BottomSheetHandle } from '@/ui/sheets/AppBottomSheet';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';

/** More rows than these would push the page's own list off the screen. */
const MOST_ROWS = 5;

/** The community that posts of the first tab go to; chosen at once, without "Сохранить". */
export function ActiveCommunitySection() {
  const { fills } = useAppTheme();
  const { groups, activeGroupId, setActiveGroupId } = useActiveGroup();
  const sheet = useRef<BottomSheetHandle>(null);
  // With fewer than two groups there is nothing to choose. This return has to stay below the
  // hooks, because React needs the same hooks on each render and the number of groups can change.
  if (groups.length < 2) return null;
  const isShort = groups.length <= MOST_ROWS;
  // Five groups give five rows; with six only the active one is left. If no id matches
  // `activeGroupId`, no group row remains, but «Выбрать другое» still opens the sheet.
  const rows = isShort ? groups : groups.filter(({ group_id }) => group_id === activeGroupId);
  // Taken from `groups` and not from `rows`, so that `describeNamesake` also gets the names that a
  // long list hides.
  const names = groups.map(({ display_name }) => display_name);
  return (
    <>
      <SectionLabel>Активное сообщество</SectionLabel>
      <AppText variant="note" tone="sub" style={styles.hint}>
        Куда уходят посты с главной. Применяется сразу
      </AppText>
      <AppGroup>
        {rows.map(({ group_id, display_name }) => {
          // Drawn as a dot and also put into the accessibility label, since a bare coloured view
          // has no text to read out.
          const isActive = group_id === activeGroupId;
          const subtitle = describeNamesake(group_id, display_name, names);
          return (
            <AppRow
              key={group_id}
              title={display_name}
              titleLines={2}
              subtitle={subtitle}
              right={isActive && <View style={[styles.dot, { backgroundColor: fills.edge }]} />}
              accessibilityLabel={[display_name, subtitle, isActive && 'активное']
                .filter(Boolean)
                .join(', ')}
              onPress={() => (isShort ? setActiveGroupId(group_id) : sheet.current?.present())}
            />
          );
        })}
        {!isShort && (
          <AppRow title="Выбрать другое" hasChevron onPress={() => sheet.current?.present()} />
        )}
      </AppGroup>
      {!isShort && <GroupPickerSheet ref={sheet} />}
    </>
  );
}

const styles = StyleSheet.create({
  hint: { marginHorizontal: Spacing.lg, marginBottom: Spacing.sm },
  dot: { width: 8, height: 8, borderRadius: Radius.full, marginRight: Spacing.sm },
});
