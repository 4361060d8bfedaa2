/*
 * Draws the top of the garage screen: the title, the choice of community, the view switches, the
 * way to the teams and the trash, and the button for a new post. Window size, side insets and font
 * scale decide between one row and two, and the same two fragments, `groupLine` and `places`, are
 * put into whichever layout wins. The switches read the tab store and write back to it, while
 * creating a post and opening the trash go through `actions`. The community and the team
 * membership come from `selection`.
 */
import CalendarDays from 'lucide-react-native/icons/calendar-days';
import List from 'lucide-react-native/icons/list';
import Megaphone from 'lucide-react-native/icons/megaphone';
import Plus from 'lucide-react-native/icons/plus';
import Search from 'lucide-react-native/icons/search';
import Trash from 'lucide-react-native/icons/trash-2';
import Users from 'lucide-react-native/icons/users';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { GarageEnv } from '@/garage/data/scope/garageEnv';
import type { GarageScopeSelection } from '@/garage/data/scope/useGarageScopeSelection';
import { useFontScale } from '@/platform/screen/fontScale';
import { LastPostLabel } from '@/post/lastPost/LastPostLabel';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { IconButton } from '@/ui/kit/IconButton';
import { HiddenWhileCramped } from '@/ui/layout/RoomToWrite';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';
import type { GarageActions } from '../actions/GarageActions';
import { NO_SEARCH, useGarageTab, useGarageTabStore } from '../garageTabState';
import { GarageGroupSelector } from './GarageGroupSelector';
import { garageScreenStyles } from './garageScreenStyles';

type Props = {
  env: GarageEnv;
  selection: GarageScopeSelection;
  actions: GarageActions;
  /** False when the list failed to load: only "new post" and the trash are left. */
  hasList?: boolean;
};

/**
 * Room set aside for everything in the single row except the names. It is a fixed sum and doesn't
 * grow with the letters, so a button added to that row has to be counted here too, or the names
 * are squeezed.
 */
const BUTTONS_WIDTH = 330;
/** Of "Гараж" and the community's name, with letters of the usual size. */
const NAMES_WIDTH = 200;

export function GarageHeader({ env, selection, actions, hasList = true }: Props) {
  const { fills } = useAppTheme();
  // Used here only for writing. The three values below are read through selectors, and each switch
  // writes the opposite of the value it was rendered with.
  const tab = useGarageTabStore();
  const calendarView = useGarageTab((state) => state.calendarView);
  const onlyAd = useGarageTab((state) => state.onlyAd);
  // Opening the search sets this flag alone, while closing it writes the whole of `NO_SEARCH`.
  const searchOpen = useGarageTab((state) => state.searchOpen);

  const window = useWindowDimensions();
  const { left, right } = useSafeAreaInsets();
  // Larger letters need more room: at a font scale of 1.5 the names count as 300 wide.
  const namesWidth = NAMES_WIDTH * useFontScale();
  // For a window of 844 by 390 with insets of 47 on both sides, 844 - 94 - 330 leaves 420: enough
  // for one row at the usual letter size (200), but not at a scale of 2.2 (440).
  const room = window.width - left - right - BUTTONS_WIDTH;
  // In landscape, where height is scarce, if the names fit beside the buttons.
  const isOneRow = window.width > window.height && room >= namesWidth;

  // Stands between the title and the buttons in one row, and opens the second line otherwise. In
  // both places `start` lets it take the free width, so the buttons after it keep to the right
  // edge.
  const groupLine = (
    <View style={[styles.start, styles.about, !isOneRow && styles.level]}>
      <GarageGroupSelector
        groups={selection.groups}
        selectedId={selection.selectedId}
        checking={selection.checking}
        onSelect={selection.selectGroup}
      />
      <LastPostLabel groupId={env.groupId} enabled={env.showLastPostIndicator} />
    </View>
  );
  // Only `undefined` means that there is no invitation.
  const hasInvitation = selection.invitedTo !== undefined;
  // Someone who is in no team yet still gets the team button when invited, since the invitation is
  // answered from there. The trash needs no such condition. In one row these stand before the "new
  // post" button, otherwise they end the second line.
  const places = (
    <>
      {(selection.isInTeam || hasInvitation) && (
        <TeamGarageHeaderAction
          pending={hasInvitation}
          onPress={() => tab.setState({ management: true })}
        />
      )}
      <IconButton
        icon={Trash}
        label="Корзина гаража"
        onPress={actions.onOpenTrash}
        style={!isOneRow && styles.last}
      />
    </>
  );
  // Exactly one of the title and `groupLine` stretches in the first row: the title when there are
  // two rows, `groupLine` when there is one. With two rows, only the second is wrapped in
  // `HiddenWhileCramped`, so the title and the "new post" button stay outside it.
  return (
    <>
      <View style={[garageScreenStyles.headerRow, isOneRow && styles.single]}>
        <AppText
          accessibilityRole="header"
          numberOfLines={1}
          style={[garageScreenStyles.title, !isOneRow && styles.start]}
        >
          Гараж
        </AppText>
        {isOneRow && groupLine}
        {hasList && (
          <>
            <IconButton
              icon={calendarView ? List : CalendarDays}
              label={calendarView ? 'Показать списком' : 'Показать календарём'}
              onPress={() => tab.setState({ calendarView: !calendarView })}
            />
            <IconButton
              icon={Megaphone}
              label="Только реклама"
              tone={onlyAd ? 'accent' : 'text'}
              accessibilityRole="switch"
              aria-checked={onlyAd}
              onPress={() => tab.setState({ onlyAd: !onlyAd })}
            />
            <IconButton
              icon={Search}
              label="Поиск"
              tone={searchOpen ? 'accent' : 'text'}
              aria-expanded={searchOpen}
              onPress={() => tab.setState(searchOpen ? NO_SEARCH : { searchOpen: true })}
            />
          </>
        )}
        {isOneRow && places}
        <IconButton
          icon={Plus}
          label="Создать запись"
          tone="onAccent"
          onPress={() => actions.onCreate()}
          style={[styles.create, { backgroundColor: fills.accent }]}
        />
      </View>
      {!isOneRow && (
        <HiddenWhileCramped>
          <View style={[garageScreenStyles.headerRow, styles.second]}>
            {groupLine}
            {places}
          </View>
        </HiddenWhileCramped>
      )}
    </>
  );
}

/** In a narrower window, or with larger letters, the name of the community beside "Команда" needs the room. */
const ROOM = 400;

type TeamGarageHeaderActionProps = {
  /** An invitation waits for an answer. */
  pending?: boolean;
  onPress: () => void;
};

/** Opens the page of the user's teams. */
function TeamGarageHeaderAction({ pending = false, onPress }: TeamGarageHeaderActionProps) {
  const { fills } = useAppTheme();
  const fontScale = useFontScale();
  // Dividing by the scale measures the window in letters: 411 wide shows the word at scale 1, but
  // at 1.15 it counts as about 357 and only the icon is left, drawn larger.
  const hasRoom = useWindowDimensions().width / fontScale >= ROOM;
  // The label is set by hand because the word may be left out, and because the dot alone tells a
  // screen reader nothing about the invitation.
  return (
    <AppPress
      onPress={onPress}
      accessibilityLabel={pending ? 'Команда, есть приглашение' : 'Команда'}
      style={styles.action}
    >
      <AppIcon icon={Users} size={hasRoom ? 'sm' : 'md'} tone="accent" />
      {hasRoom && (
        <AppText variant="note" weight="semibold" tone="accent">
          Команда
        </AppText>
      )}
      {pending && <View style={[styles.dot, { backgroundColor: fills.accent }]} />}
    </AppPress>
  );
}

/**
 * `minWidth: 0` in `start` allows the title and the names to shrink below the width of their text
 * instead of pushing the buttons out of the row.
 */
const styles = StyleSheet.create({
  start: { flex: 1, minWidth: 0 },
  // The time of the last post moves below a long name.
  about: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    columnGap: Spacing.sm,
    rowGap: 2,
  },
  // Keeps the first of two lines level with the buttons.
  level: { alignContent: 'center', minHeight: 36, paddingTop: Spacing.xs },
  create: { width: 36, height: 36, marginLeft: Spacing.xs, borderRadius: Radius.full },
  single: { gap: Spacing.sm },
  second: { alignItems: 'flex-start', paddingBottom: Spacing.sm },
  // The icon ends where the button above it does, and leaves the time of the last post its room.
  last: { marginLeft: -Spacing.xs, marginRight: -9 },
  action: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.xs,
    minHeight: 40,
    paddingLeft: Spacing.xs,
  },
  dot: { width: 6, height: 6, borderRadius: Radius.full },
});
