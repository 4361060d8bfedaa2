import ArrowUp from 'lucide-react-native/icons/arrow-up';
import EllipsisVertical from 'lucide-react-native/icons/ellipsis-vertical';
import { StyleSheet, View } from 'react-native';
import { useFontScale } from '@/platform/screen/fontScale';
import { AppText } from '@/ui/kit/AppText';
import { IconButton } from '@/ui/kit/IconButton';
import { Spacing } from '@/ui/tokens';
import { GroupSelector } from './GroupSelector';
import { HeaderBadges } from './HeaderBadges';
import { MemberCount } from './MemberCount';
import { OnlineSwitch } from './OnlineSwitch';

/** Leaves room for the member count and the switch. A truncated name is fine: every post shows it in full. */
const CHIP_WIDTH = 152;

type Props = { groupId: string; onMenu: () => void; onTop: () => void };

/** The header of the wall: community, member count, badges and the "online" switch. */
export function WallHeader({ groupId, onMenu, onTop }: Props) {
  const fontScale = useFontScale();
  return (
    <View style={styles.header}>
      <View style={styles.row}>
        <AppText accessibilityRole="header" variant="title">
          Стена
        </AppText>
        <HeaderBadges groupId={groupId} />
        <View style={styles.end}>
          <IconButton icon={ArrowUp} label="К началу стены" onPress={onTop} />
          <IconButton icon={EllipsisVertical} label="Действия со стеной" onPress={onMenu} />
        </View>
      </View>
      <View style={[styles.row, styles.wrapped]}>
        <View style={{ maxWidth: CHIP_WIDTH * fontScale }}>
          <GroupSelector />
        </View>
        <MemberCount groupId={groupId} />
        <View style={styles.end}>
          <OnlineSwitch groupId={groupId} />
        </View>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  header: { paddingLeft: Spacing.lg, paddingRight: Spacing.md, paddingBottom: Spacing.sm },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.sm,
    minHeight: 44,
  },
  wrapped: { flexWrap: 'wrap', rowGap: 0 },
  end: { flexDirection: 'row', alignItems: 'center', marginLeft: 'auto' },
});
