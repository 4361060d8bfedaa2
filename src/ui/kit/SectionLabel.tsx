/*
 * Heads a section with a caption in capitals, followed by an optional help beacon and action. A
 * screen reader gets the text as it was written, because capitals may be spelled out letter by
 * letter.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { HelpBeacon } from '@/ui/help/HelpBeacon';
import type { HelpTopic } from '@/ui/help/helpBeacons';
import { AppText } from '@/ui/kit/AppText';
import { Spacing } from '@/ui/tokens';

type Props = {
  /**
   * Must be a plain string, since it is both converted to capitals and used as the spoken label.
   */
  children: string;
  topic?: HelpTopic;
  /** A button at the end of the line. */
  action?: ReactNode;
};

export function SectionLabel({ children, topic, action }: Props) {
  return (
    <View style={styles.line}>
      <AppText
        variant="caption"
        tone="sub"
        accessibilityRole="header"
        accessibilityLabel={children}
        aria-level={2}
        style={styles.caption}
      >
        {children.toUpperCase()}
      </AppText>
      {topic && <HelpBeacon topic={topic} />}
      {action}
    </View>
  );
}

/**
 * The caption takes all the free width, which pushes the beacon and the action to the end of the
 * line.
 */
const styles = StyleSheet.create({
  line: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.xs,
    marginTop: Spacing.xl,
    marginBottom: Spacing.sm,
    marginHorizontal: Spacing.lg,
  },
  caption: { flex: 1 },
});
