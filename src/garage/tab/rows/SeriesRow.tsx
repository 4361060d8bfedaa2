/*
 * Draws one card that stands for a whole series of posts and opens or closes it on a press. The
 * summary line is built from all the posts, while the community, the text and the warning about a
 * lost community come from the first one alone. Whether the series is open is the parent's state:
 * the row only reports its `rootId` through `onToggle`.
 */
import ChevronDown from 'lucide-react-native/icons/chevron-down';
import ChevronUp from 'lucide-react-native/icons/chevron-up';
import { StyleSheet, View } from 'react-native';
import type { GarageEnv } from '@/garage/data/scope/garageEnv';
import { hasLostGroup } from '@/garage/data/scope/getPostGroupId';
import type { GarageItem } from '@/records/posts/garage';
import { getVisibleText } from '@/text/parseContentText';
import { CardFrame } from '@/ui/card/CardFrame';
import { cardStyles } from '@/ui/card/CardHeader';
import { decodeUrlsInText } from '@/ui/format/decodeUrlsInText';
import { AppAvatar } from '@/ui/kit/AppAvatar';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { Spacing } from '@/ui/tokens';
import { useToday } from '@/ui/useNow';
import { seriesSummary } from '../list/seriesSummary';
import { getGroupName, getStripColor } from './describeItem';

// Enough for two lines: cutting the text first keeps long ones cheap.
const SHOWN = 400;

/**
 * Speaks of all posts of the series, though only the first one is checked for a lost community.
 */
const LOST_SERIES_TEXT =
  'Сообщество больше не подключено, посты не выйдут. Подключите его снова или выберите другое в каждом посте';

type Props = {
  rootId: string;
  /** Sorted by time. */
  items: GarageItem[];
  env: GarageEnv;
  /** Above the card stands which community it belongs to. */
  isGroupKnown: boolean;
  expanded: boolean;
  /** In selection mode the row does nothing: a series can't be selected. */
  selectMode: boolean;
  /**
   * Gets the series' id, so the parent can pass one and the same function to every row.
   */
  onToggle: (rootId: string) => void;
};

/** The collapsed posts of one series. */
export function SeriesRow({
  rootId,
  items,
  env,
  isGroupKnown,
  expanded,
  selectMode,
  onToggle,
}: Props) {
  const today = useToday();
  // The items are sorted by time, so this is the earliest post of the series. The hook above has
  // to stay before the early return, because React needs the same hooks on each render.
  const [first] = items;
  if (!first) return null;
  const groupName = getGroupName(first, env);
  const Chevron = expanded ? ChevronUp : ChevronDown;
  // The strip has the colour of a scheduled post whatever the items' statuses are. Blank lines in
  // the text are folded to save the two visible lines: "A", two empty lines and "B" become "A"
  // directly above "B". A text with nothing visible in it gives way to the word for a series.
  return (
    <CardFrame stripColor={getStripColor('scheduled')}>
      <AppPress
        onPress={() => onToggle(rootId)}
        aria-expanded={expanded}
        disabled={selectMode}
        ownLook={selectMode}
        style={styles.card}
      >
        <View style={styles.row}>
          {!isGroupKnown && <AppAvatar name={groupName} />}
          <View style={styles.texts}>
            {!isGroupKnown && (
              <AppText variant="action" numberOfLines={1}>
                {groupName}
              </AppText>
            )}
            <AppText variant="note" tone="sub" numberOfLines={2} style={cardStyles.subtitle}>
              {seriesSummary(items, today)}
            </AppText>
          </View>
          <AppIcon icon={Chevron} />
        </View>
        <AppText variant="row" numberOfLines={2} style={styles.text}>
          {getVisibleText(decodeUrlsInText(first.post_text), SHOWN)
            .trim()
            .replace(/\n\s*\n/g, '\n') || 'Серия'}
        </AppText>
        {hasLostGroup(first, env) && (
          <AppText variant="note" tone="err">
            {LOST_SERIES_TEXT}
          </AppText>
        )}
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
