/*
 * Lists communities as radio rows under a heading, optionally led by a row for all of them. It
 * keeps no state: the owner passes the choice in `selectedId` and gets each press through
 * `onSelect`, also one on the row already chosen.
 */
import { Fragment } from 'react';
import { StyleSheet, View } from 'react-native';
import { describeNamesake } from '@/core/community/communityNames';
import { AppAvatar } from '@/ui/kit/AppAvatar';
import { AppRow } from '@/ui/kit/AppRow';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Spacing } from '@/ui/tokens';

type Props = {
  title: string;
  groups: readonly { id: string; name: string; subtitle?: string }[];
  /**
   * `null` marks the row for all as chosen, if `hasAll` adds it; `undefined` marks no row.
   */
  selectedId: string | null | undefined;
  onSelect: (id: string | null) => void;
  /** Adds the choice of all communities, which is `null`. */
  hasAll?: boolean;
};

/** The content of a sheet in which the user chooses a community. */
export function GroupList({ title, groups, selectedId, onSelect, hasAll = false }: Props) {
  const { colors } = useAppTheme();
  // All names go to `describeNamesake`, whose result is the subtitle of a group that has none.
  // Only `undefined` counts as none: an empty subtitle stays empty and is left out of the spoken
  // label.
  const names = groups.map(({ name }) => name);
  return (
    <View accessibilityRole="radiogroup">
      <AppText variant="heading" accessibilityRole="header" style={styles.title}>
        {title}
      </AppText>
      {hasAll && (
        <AppRow nested title="Все" isChosen={selectedId === null} onPress={() => onSelect(null)} />
      )}
      {groups.map(({ id, name, subtitle = describeNamesake(id, name, names) }, index) => (
        <Fragment key={id}>
          {(hasAll || index > 0) && (
            <View style={[styles.hairline, { backgroundColor: colors.sep }]} />
          )}
          <AppRow
            nested
            title={name}
            titleLines={2}
            subtitle={subtitle}
            accessibilityLabel={[name, subtitle].filter(Boolean).join(', ')}
            left={<AppAvatar name={name} size={32} />}
            isChosen={id === selectedId}
            onPress={() => onSelect(id)}
          />
        </Fragment>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  title: { marginBottom: Spacing.sm },
  hairline: { height: StyleSheet.hairlineWidth },
});
