import ArrowUp from 'lucide-react-native/icons/arrow-up';
import EllipsisVertical from 'lucide-react-native/icons/ellipsis-vertical';
import { StyleSheet, View } from 'react-native';
import { GroupSelector } from '@/post/fields/GroupSelector';
import { AppText } from '@/ui/kit/AppText';
import { IconButton } from '@/ui/kit/IconButton';
import { Spacing } from '@/ui/tokens';
import { CommunityFigures } from './CommunityFigures';
import { HeaderBadges } from './HeaderBadges';
import { OnlineSwitch } from './OnlineSwitch';

type Props = { groupId: string; onMenu: () => void; onTop: () => void };

/** Whose wall it is and how the community does. */
export function WallHeader({ groupId, onMenu, onTop }: Props) {
  return (
    <View style={styles.header}>
      <View style={styles.row}>
        <AppText accessibilityRole="header" variant="title">
          Стена
        </AppText>
        <HeaderBadges groupId={groupId} />
        <View style={styles.end}>
          <IconButton icon={ArrowUp} tone="sub" label="К началу стены" onPress={onTop} />
          <IconButton
            icon={EllipsisVertical}
            tone="sub"
            label="Действия со стеной"
            onPress={onMenu}
          />
        </View>
      </View>
      <View style={styles.row}>
        <GroupSelector />
        <CommunityFigures groupId={groupId} />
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
  end: { flexDirection: 'row', alignItems: 'center', marginLeft: 'auto' },
});
