import CalendarDays from 'lucide-react-native/icons/calendar-days';
import List from 'lucide-react-native/icons/list';
import Megaphone from 'lucide-react-native/icons/megaphone';
import Plus from 'lucide-react-native/icons/plus';
import Search from 'lucide-react-native/icons/search';
import Trash from 'lucide-react-native/icons/trash-2';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import type { GarageEnv } from '@/garage/data/scope/garageEnv';
import type { GarageScopeSelection } from '@/garage/data/scope/useGarageScopeSelection';
import { LastPostLabel } from '@/post/lastPost/LastPostLabel';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';
import type { GarageActions } from '../actions/GarageActions';
import { NO_SEARCH, useGarageTab, useGarageTabStore } from '../garageTabState';
import { GarageGroupSelector } from './GarageGroupSelector';
import { garageScreenStyles } from './garageScreenStyles';
import { HeaderButton } from './HeaderButton';

type Props = { env: GarageEnv; selection: GarageScopeSelection; actions: GarageActions };

export function GarageHeader({ env, selection, actions }: Props) {
  const { colors } = useAppTheme();
  const tab = useGarageTabStore();
  const calendarView = useGarageTab((state) => state.calendarView);
  const onlyAd = useGarageTab((state) => state.onlyAd);
  const searchOpen = useGarageTab((state) => state.searchOpen);

  return (
    <>
      <View style={garageScreenStyles.headerRow}>
        <View style={styles.start}>
          <Text
            accessibilityRole="header"
            style={[garageScreenStyles.title, styles.title, { color: colors.text }]}
          >
            Гараж
          </Text>
          <HeaderButton
            Icon={calendarView ? List : CalendarDays}
            label={calendarView ? 'Показать списком' : 'Показать календарём'}
            accent
            onPress={() => tab.setState({ calendarView: !calendarView })}
          />
          <HeaderButton
            Icon={Megaphone}
            label="Только реклама"
            accent={onlyAd}
            selected={onlyAd}
            onPress={() => tab.setState({ onlyAd: !onlyAd })}
          />
          <LastPostLabel groupId={env.groupId} enabled={env.showLastPostIndicator} />
        </View>
        <HeaderButton
          Icon={Search}
          label="Поиск"
          accent={searchOpen}
          selected={searchOpen}
          onPress={() => tab.setState(searchOpen ? NO_SEARCH : { searchOpen: true })}
        />
        <Pressable
          onPress={() => actions.onCreate()}
          accessibilityRole="button"
          accessibilityLabel="Создать запись"
          hitSlop={4}
          style={({ pressed }) => [
            styles.create,
            { backgroundColor: colors.accent },
            pressed && styles.pressed,
          ]}
        >
          <Plus size={20} strokeWidth={2.5} color={colors.onAccent} />
        </Pressable>
      </View>
      <View style={[garageScreenStyles.headerRow, styles.second]}>
        <View style={styles.start}>
          <GarageGroupSelector
            groups={selection.groups}
            selectedId={selection.selectedId}
            checking={selection.checking}
            onSelect={selection.selectGroup}
          />
        </View>
        <HeaderButton Icon={Trash} label="Корзина гаража" onPress={actions.onOpenTrash} />
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  start: { flex: 1, flexDirection: 'row', alignItems: 'center', minWidth: 0 },
  title: { marginRight: Spacing.xs },
  create: {
    width: 36,
    height: 36,
    marginLeft: Spacing.xs,
    borderRadius: Radius.full,
    alignItems: 'center',
    justifyContent: 'center',
  },
  pressed: { opacity: 0.7 },
  second: { paddingBottom: Spacing.sm },
});
