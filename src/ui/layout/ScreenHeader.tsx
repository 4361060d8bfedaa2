import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useActiveGroup } from '@/core/community/activeGroup';
import { findCommunity } from '@/core/community/communityIds';
import { HelpBeacon } from '@/ui/help/HelpBeacon';
import type { HelpTopic } from '@/ui/help/helpBeacons';
import { AppText } from '@/ui/kit/AppText';
import { BackButton } from '@/ui/kit/BackButton';
import { useRoomToWrite } from '@/ui/layout/RoomToWrite';
import { useScreenInsets } from '@/ui/layout/ScreenInsetsScope';
import { useIsNarrow } from '@/ui/layout/useIsNarrow';
import { IconSize, Spacing } from '@/ui/tokens';

type Props = {
  title?: string;
  /** The community that all on the page is about, whichever is active. */
  groupId?: string;
  topic?: HelpTopic;
  onBack: () => void;
  /** Buttons at its end. */
  children?: ReactNode;
  /** There is a text among the buttons, such as a time. */
  hasTextTool?: boolean;
};

/** In a narrower window, or with larger letters, the name has a line of its own. */
const ROOMY = 250;
const ROOMY_WITH_TEXT = 350;

/** The top of a page that lies over another: the way back, its name, its tools. */
export function ScreenHeader({ title, groupId, topic, onBack, children, hasTextTool }: Props) {
  const { top } = useScreenInsets();
  const room = useRoomToWrite();
  const needed = hasTextTool ? ROOMY_WITH_TEXT : ROOMY;
  const isRoomy = !useIsNarrow(needed);
  const name = title !== undefined && (
    <View style={isRoomy ? styles.fill : styles.below}>
      <AppText variant="heading" accessibilityRole="header" numberOfLines={2}>
        {title}
      </AppText>
      {groupId && <CommunityName key={groupId} groupId={groupId} />}
    </View>
  );
  if (room === 'nothing') return <View style={{ height: top }} />;
  return (
    <View style={{ paddingTop: top }}>
      <View style={styles.bar}>
        <BackButton onPress={onBack} />
        {(isRoomy && name) || <View style={styles.fill} />}
        {children}
        {topic && <HelpBeacon topic={topic} size={IconSize.md} style={styles.help} />}
      </View>
      {!isRoomy && room === 'all' && name}
    </View>
  );
}

function CommunityName({ groupId }: { groupId: string }) {
  const { groups } = useActiveGroup();
  const known = findCommunity(groups, groupId)?.display_name;
  // Another device may disconnect it while the page is open.
  const [name, setName] = useState(known);
  if (known && known !== name) setName(known);
  return (
    <AppText variant="note" tone="sub" numberOfLines={2}>
      {name ?? groupId}
    </AppText>
  );
}

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    columnGap: Spacing.sm,
    minHeight: 48,
    paddingVertical: 2,
    paddingLeft: Spacing.lg,
    paddingRight: Spacing.sm,
  },
  fill: { flex: 1, paddingVertical: Spacing.xs },
  help: { marginHorizontal: Spacing.sm },
  below: { paddingHorizontal: Spacing.lg, paddingBottom: Spacing.sm },
});
