import { Image } from 'expo-image';
import type { LucideIcon } from 'lucide-react-native';
import FileText from 'lucide-react-native/icons/file-text';
import Plus from 'lucide-react-native/icons/plus';
import Settings from 'lucide-react-native/icons/settings';
import type { ReactNode } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { useActiveGroup } from '@/core/community/activeGroup';
import { useUnreadBadge } from '@/messages/data/useUnreadBadge';
import { fireSettingsTab } from '@/navigation/navigationEvents';
import { useNavigationActions } from '@/navigation/TabNavigationContext';
import type { Shortcut } from '@/records/shortcuts';
import { getTint } from '@/ui/colors/ink';
import { AppCard } from '@/ui/kit/AppCard';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { CountPill } from '@/ui/kit/CountPill';
import { IconButton } from '@/ui/kit/IconButton';
import { RefreshProblem } from '@/ui/list/RefreshProblem';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';
import { homeStyles } from '../homeStyles';
import { shortcutIcons } from './shortcutIcons';
import { MAX_SHORTCUTS, readParam, useShortcutsList } from './shortcuts';
import { useHasRoom } from './useHasRoom';
import { useShortcutActions } from './useShortcutActions';

/** The user's quick actions, and the way to more of them. */
export function ShortcutsRow() {
  const { data, shortcuts, error, refetch } = useShortcutsList();
  const { openOverlay, goToTab } = useNavigationActions();
  const { press, isRunning, note } = useShortcutActions();
  const isLoading = !data && !error;
  const free = MAX_SHORTCUTS - shortcuts.length;
  const hasRoom = useHasRoom();

  function openSettings() {
    fireSettingsTab('shortcuts');
    goToTab('settings');
  }

  return (
    <AppCard style={[homeStyles.card, styles.card]}>
      <View style={homeStyles.head}>
        <AppText variant="note" weight="medium" tone="sub" style={homeStyles.title}>
          Быстрые действия
        </AppText>
        <IconButton
          icon={Settings}
          size="sm"
          tone="sub"
          label="Настроить быстрые ярлыки"
          onPress={openSettings}
          style={homeStyles.close}
        />
      </View>
      {error && (
        <View style={styles.problem}>
          <RefreshProblem
            text="Не удалось загрузить ярлыки"
            retryLabel="Повторить загрузку ярлыков"
            onRetry={() => void refetch()}
          />
        </View>
      )}
      <View style={styles.tiles}>
        {hasRoom &&
          Array.from({ length: free - 1 }, (_, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: places without anything in them.
            <View key={index} style={styles.tile} />
          ))}
        {free > 0 && (
          <Tile
            label={isLoading ? 'Загрузка…' : 'Добавить'}
            accessibilityLabel={isLoading ? 'Загружаем ярлыки' : 'Добавить ярлык'}
            icon={Plus}
            isBusy={isLoading}
            disabled={isLoading || error !== null}
            onPress={() => openOverlay('shortcut_create')}
          />
        )}
        {shortcuts.map((shortcut) => {
          const Card =
            shortcut.shortcut_type === 'community_messages' ? MessagesShortcutCard : ShortcutCard;
          return (
            <Card
              key={shortcut.id}
              shortcut={shortcut}
              isBusy={isRunning(shortcut)}
              onPress={() => press(shortcut)}
            />
          );
        })}
      </View>
      {note && (
        <AppText variant="note" tone="sub" aria-live="polite">
          {note}
        </AppText>
      )}
    </AppCard>
  );
}

type CardProps = {
  shortcut: Shortcut;
  isBusy: boolean;
  onPress: () => void;
  badge?: number;
};

function ShortcutCard({ shortcut, badge, ...tile }: CardProps) {
  const type = shortcut.shortcut_type;
  const isGroup = type === 'open_vk_group';
  return (
    <Tile
      {...tile}
      label={shortcut.label}
      accessibilityLabel={badge ? `${shortcut.label}, ${badge}` : shortcut.label}
      icon={(isGroup ? undefined : shortcutIcons[type]) ?? FileText}
      picture={isGroup ? readParam(shortcut, 'avatar_url') : undefined}
    >
      <View style={styles.badge}>
        <CountPill count={badge} />
      </View>
    </Tile>
  );
}

/** With the number of the community's unread conversations. */
function MessagesShortcutCard(props: CardProps) {
  const { activeGroupId } = useActiveGroup();
  const { data: badge } = useUnreadBadge(readParam(props.shortcut, 'group_id') || activeGroupId);
  return <ShortcutCard {...props} badge={badge} />;
}

type TileProps = {
  label: string;
  accessibilityLabel?: string;
  icon: LucideIcon;
  /** URL of a picture to show instead of the icon. */
  picture?: string;
  /** True while its action runs. */
  isBusy: boolean;
  disabled?: boolean;
  onPress: () => void;
  children?: ReactNode;
};

function Tile({
  label,
  accessibilityLabel = label,
  icon,
  picture,
  isBusy,
  disabled,
  onPress,
  children,
}: TileProps) {
  const { colors, ink } = useAppTheme();
  const hasRoom = useHasRoom();
  return (
    <AppPress
      accessibilityLabel={accessibilityLabel}
      busy={isBusy}
      disabled={disabled}
      onPress={onPress}
      style={[styles.tile, !hasRoom && styles.third]}
    >
      <View style={[styles.box, { backgroundColor: getTint(colors.accent) }]}>
        {isBusy ? (
          <ActivityIndicator size="small" color={ink.accent} />
        ) : picture ? (
          <Image source={picture} cachePolicy="memory-disk" style={styles.picture} />
        ) : (
          <AppIcon icon={icon} size="md" tone="accent" />
        )}
        {children}
      </View>
      <AppText
        variant="tiny"
        tone="sub"
        numberOfLines={3}
        // Without it Android ignores the hyphens.
        android_hyphenationFrequency="normal"
        style={styles.label}
      >
        {hyphenate(label)}
      </AppText>
    </AppPress>
  );
}

/** Lets a word that is wider than a tile go on in the next line, by a hyphen that shows only there. */
const hyphenate = (label: string) =>
  label.replace(/\p{L}{11,}/gu, (word) => word.replace(SYLLABLE_END, '$&\u00AD'));

/** Before a consonant with its vowel, but neither after the first letter nor before the last two. */
const SYLLABLE_END = /(?<=\p{L})[аеёиоуыэюяйьъ](?=[бвгджзклмнпрстфхцчшщ][аеёиоуыэюя]\p{L})/giu;

const styles = StyleSheet.create({
  card: { gap: Spacing.sm, paddingVertical: Spacing.md },
  // Cancels the margins of `RefreshProblem`, which are for lists without a card.
  problem: { marginHorizontal: -Spacing.lg, marginBottom: -Spacing.sm },
  // Wider than the card's padding allows: the names need the room.
  tiles: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    rowGap: Spacing.md,
    marginHorizontal: 2 - Spacing.lg,
  },
  tile: {
    flex: 1,
    minWidth: 0,
    paddingHorizontal: Spacing.xs / 2,
    alignItems: 'center',
    justifyContent: 'flex-start',
    gap: Spacing.xs,
  },
  third: { flexGrow: 0, flexBasis: '33.3%' },
  box: {
    width: 44,
    height: 44,
    borderRadius: Radius.lg,
    alignItems: 'center',
    justifyContent: 'center',
  },
  picture: { width: 44, height: 44, borderRadius: Radius.lg },
  badge: { position: 'absolute', top: -6, right: -6 },
  // On a phone that is 360 dp wide «Калькулятор» just fits.
  label: { fontSize: 10, letterSpacing: -0.15, textAlign: 'center', alignSelf: 'stretch' },
});
