import Check from 'lucide-react-native/icons/check';
import { Fragment } from 'react';
import { StyleSheet, View } from 'react-native';
import { AppAvatar } from '@/ui/kit/AppAvatar';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Spacing } from '@/ui/tokens';

type Props = {
  title: string;
  groups: readonly { id: string; name: string; subtitle?: string }[];
  selectedId: string | null | undefined;
  onSelect: (id: string | null) => void;
  /** Offers all of them as well, as the choice `null`. */
  hasAll?: boolean;
};

/** The content of every sheet in which a community is chosen. */
export function GroupList({ title, groups, selectedId, onSelect, hasAll = false }: Props) {
  const { colors } = useAppTheme();
  return (
    <View accessibilityRole="radiogroup">
      <AppText variant="heading" accessibilityRole="header" style={styles.title}>
        {title}
      </AppText>
      {hasAll && (
        <Choice name="Все" isSelected={selectedId === null} onPress={() => onSelect(null)} />
      )}
      {groups.map(({ id, name, subtitle }, index) => (
        <Fragment key={id}>
          {(hasAll || index > 0) && (
            <View style={[styles.hairline, { backgroundColor: colors.sep }]} />
          )}
          <Choice
            name={name}
            subtitle={subtitle}
            hasAvatar
            isSelected={id === selectedId}
            onPress={() => onSelect(id)}
          />
        </Fragment>
      ))}
    </View>
  );
}

type ChoiceProps = {
  name: string;
  subtitle?: string;
  hasAvatar?: boolean;
  isSelected: boolean;
  onPress: () => void;
};

function Choice({ name, subtitle, hasAvatar = false, isSelected, onPress }: ChoiceProps) {
  return (
    <AppPress
      onPress={onPress}
      haptic="selection"
      accessibilityRole="radio"
      accessibilityLabel={[name, subtitle].filter(Boolean).join(', ')}
      aria-checked={isSelected}
      style={styles.row}
    >
      {hasAvatar && <AppAvatar name={name} size={32} />}
      <View style={styles.texts}>
        <AppText variant="row" weight={isSelected ? 'semibold' : 'regular'} numberOfLines={2}>
          {name}
        </AppText>
        {subtitle && (
          <AppText variant="note" tone="sub">
            {subtitle}
          </AppText>
        )}
      </View>
      {isSelected && <AppIcon icon={Check} tone="accent" />}
    </AppPress>
  );
}

const styles = StyleSheet.create({
  title: { marginBottom: Spacing.sm },
  hairline: { height: StyleSheet.hairlineWidth },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.md,
    minHeight: 52,
    paddingVertical: Spacing.sm,
  },
  texts: { flex: 1 },
});
