import ChevronDown from 'lucide-react-native/icons/chevron-down';
import ChevronUp from 'lucide-react-native/icons/chevron-up';
import { StyleSheet, View } from 'react-native';
import { useGarageScope } from '@/garage/data/scope/GarageScopeContext';
import type { GarageEnv } from '@/garage/data/scope/garageEnv';
import { CardFrame } from '@/post/card/CardFrame';
import { cardStyles } from '@/post/card/CardHeader';
import type { GarageItem } from '@/records/posts/garage';
import { shownText } from '@/text/shownText';
import { decodeUrlsInText } from '@/ui/format/decodeUrlsInText';
import { AppAvatar } from '@/ui/kit/AppAvatar';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { Spacing } from '@/ui/tokens';
import { useNow } from '@/ui/useNow';
import { seriesSummary } from '../list/seriesSummary';
import { groupNameOf, stripColor } from './describeItem';

// More than two lines hold.
const SHOWN = 400;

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
  const scope = useGarageScope();
  const now = useNow();
  const [first] = items;
  if (!first) return null;
  const groupName = groupNameOf(first, env, scope);
  const Chevron = expanded ? ChevronUp : ChevronDown;
  return (
    <CardFrame stripColor={stripColor('scheduled')}>
      <AppPress
        onPress={() => onToggle(rootId)}
        aria-expanded={expanded}
        disabled={selectMode}
        ownLook={selectMode}
        style={styles.card}
      >
        <View style={styles.row}>
          <AppAvatar name={groupName} />
          <View style={styles.texts}>
            <AppText variant="action" numberOfLines={1}>
              {groupName}
            </AppText>
            <AppText variant="note" tone="sub" numberOfLines={2} style={cardStyles.subtitle}>
              {seriesSummary(items, now)}
            </AppText>
          </View>
          <AppIcon icon={Chevron} />
        </View>
        <AppText variant="row" numberOfLines={2} style={styles.text}>
          {shownText(decodeUrlsInText(first.post_text), SHOWN)
            .trim()
            .replace(/\n\s*\n/g, '\n') || 'Серия'}
        </AppText>
      </AppPress>
    </CardFrame>
  );
}

const styles = StyleSheet.create({
  card: { paddingVertical: Spacing.md, gap: Spacing.sm },
  row: { flexDirection: 'row', alignItems: 'center', gap: Spacing.sm + 2 },
  texts: { flex: 1, minWidth: 0 },
  text: { lineHeight: 22 },
});
