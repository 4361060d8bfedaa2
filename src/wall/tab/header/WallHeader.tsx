import ArrowUp from 'lucide-react-native/icons/arrow-up';
import EllipsisVertical from 'lucide-react-native/icons/ellipsis-vertical';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useFontScale } from '@/platform/screen/fontScale';
import { GroupSelector } from '@/post/group/GroupSelector';
import { AppText } from '@/ui/kit/AppText';
import { IconButton } from '@/ui/kit/IconButton';
import { Spacing } from '@/ui/tokens';
import { CommunityFigures } from './CommunityFigures';
import { HeaderBadges } from './HeaderBadges';
import { OnlineSwitch } from './OnlineSwitch';

/** In a narrower window, or with larger letters, only the main figure finds room. */
const ROOMY = 350;
/** Leaves the figures and the switch beside the name; each post below names the community in full. */
const CHIP_WIDTH = 152;

type Props = { groupId: string; onMenu: () => void; onTop: () => void };

/** Whose wall it is and how the community does. */
export function WallHeader({ groupId, onMenu, onTop }: Props) {
  const { width } = useWindowDimensions();
  const letterScale = useFontScale();
  const isNarrow = width / letterScale < ROOMY;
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
        <View style={{ maxWidth: CHIP_WIDTH * letterScale }}>
          <GroupSelector />
        </View>
        <CommunityFigures groupId={groupId} isShort={isNarrow} />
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
