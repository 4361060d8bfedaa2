import ChevronDown from 'lucide-react-native/icons/chevron-down';
import ChevronUp from 'lucide-react-native/icons/chevron-up';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { useGarageScope } from '@/garage/data/scope/GarageScopeContext';
import type { GarageEnv } from '@/garage/data/scope/garageEnv';
import { CardAvatar } from '@/post/card/CardAvatar';
import { CardFrame } from '@/post/card/CardFrame';
import { cardStyles } from '@/post/card/CardHeader';
import type { GarageItem } from '@/records/garage';
import { useAppTheme } from '@/ui/ThemeProvider';
import { decodeUrlsInText } from '@/ui/text/decodeUrlsInText';
import { FontSize, Spacing } from '@/ui/tokens';
import { useNow } from '@/ui/useNow';
import { seriesSummary } from '../list/seriesSummary';
import { groupNameOf, stripColor } from './describeItem';

type Props = {
  rootId: string;
  /** In the order of their times. */
  items: GarageItem[];
  env: GarageEnv;
  expanded: boolean;
  /** Posts are being selected; a series can't be. */
  selectMode: boolean;
  onToggle: (rootId: string) => void;
};

/** The folded posts of one series. */
export function SeriesRow({ rootId, items, env, expanded, selectMode, onToggle }: Props) {
  const { colors } = useAppTheme();
  const scope = useGarageScope();
  const now = useNow();
  const [first] = items;
  if (!first) return null;
  const groupName = groupNameOf(first, env, scope);
  const Chevron = expanded ? ChevronUp : ChevronDown;
  return (
    <CardFrame stripColor={stripColor('scheduled')}>
      <Pressable
        onPress={selectMode ? undefined : () => onToggle(rootId)}
        accessibilityRole="button"
        aria-expanded={expanded}
        style={({ pressed }) => [styles.card, pressed && !selectMode && styles.pressed]}
      >
        <View style={styles.row}>
          <CardAvatar name={groupName} />
          <View style={styles.texts}>
            <Text numberOfLines={1} style={[styles.title, { color: colors.text }]}>
              {groupName}
            </Text>
            <Text numberOfLines={1} style={[cardStyles.subtitle, { color: colors.sub }]}>
              {seriesSummary(items, now)}
            </Text>
          </View>
          <Chevron size={18} strokeWidth={2} color={colors.sub} />
        </View>
        <Text numberOfLines={2} style={[styles.text, { color: colors.text }]}>
          {decodeUrlsInText(first.post_text).trim() || 'Серия'}
        </Text>
      </Pressable>
    </CardFrame>
  );
}

const styles = StyleSheet.create({
  card: { paddingVertical: Spacing.md, gap: Spacing.sm },
  pressed: { opacity: 0.7 },
  row: { flexDirection: 'row', alignItems: 'center', gap: Spacing.sm + 2 },
  texts: { flex: 1, minWidth: 0 },
  title: { fontSize: FontSize.body, fontWeight: '600' },
  text: { fontSize: FontSize.lg, lineHeight: 21 },
});
