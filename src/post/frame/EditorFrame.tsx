import { type ComponentProps, type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { KeyboardAwareScrollView, KeyboardStickyView } from 'react-native-keyboard-controller';
import type { HelpTopic } from '@/ui/help/helpBeacons';
import { CountPagesAbove } from '@/ui/layout/OpenedPage';
import { RoomToWrite } from '@/ui/layout/RoomToWrite';
import { ScreenHeader } from '@/ui/layout/ScreenHeader';
import { useScreenInsets } from '@/ui/layout/ScreenInsetsScope';
import { UnderLayer } from '@/ui/layout/UnderLayer';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Layout, Spacing } from '@/ui/tokens';
import { StatusBadge } from '../card/StatusBadge';

type Props = {
  title?: string;
  /** Shows the community in the header, for editors that don't name it elsewhere. */
  groupId?: string;
  /** The post's status, in place of a title. */
  status?: ComponentProps<typeof StatusBadge>;
  topic?: HelpTopic;
  onBack: () => void;
  /** Buttons at the end of the header. */
  tools?: ReactNode;
  hasTextTool?: boolean;
  /** The buttons below the content. They stay above the keyboard. */
  bar?: ReactNode;
  /** Overlays over the whole screen. */
  layers?: ReactNode;
  /** Text, media, options. */
  children: ReactNode;
};

/** The frame of every post editor: header, scrolling content, buttons, overlays. */
export function EditorFrame({ status, bar, layers, children, ...props }: Props) {
  const { colors } = useAppTheme();
  const { bottom } = useScreenInsets();
  const [barHeight, setBarHeight] = useState(0);
  const [pagesAbove, countPagesAbove] = useState(0);
  return (
    <View style={[styles.screen, { backgroundColor: colors.bg }]}>
      <UnderLayer isCovered={pagesAbove > 0} style={styles.screen}>
        <RoomToWrite>
          <ScreenHeader
            title={props.title}
            groupId={props.groupId}
            topic={props.topic}
            onBack={props.onBack}
            hasTextTool={props.hasTextTool}
          >
            {status && (
              <View style={styles.status}>
                <StatusBadge {...status} />
              </View>
            )}
            {props.tools}
          </ScreenHeader>
          <KeyboardAwareScrollView
            // Keeps the cursor's line above the bar on the keyboard, also in a long text.
            bottomOffset={Math.max(barHeight + Spacing.xl, Spacing.xxxl)}
            keyboardShouldPersistTaps="handled"
            style={styles.screen}
            contentContainerStyle={[
              styles.column,
              { paddingBottom: Spacing.lg + (bar ? 0 : bottom) },
            ]}
          >
            {children}
          </KeyboardAwareScrollView>
        </RoomToWrite>
        {bar && (
          <KeyboardStickyView offset={{ opened: Math.max(0, bottom - Spacing.md) }}>
            <View onLayout={({ nativeEvent }) => setBarHeight(nativeEvent.layout.height)}>
              {bar}
            </View>
          </KeyboardStickyView>
        )}
      </UnderLayer>
      <CountPagesAbove value={countPagesAbove}>{layers}</CountPagesAbove>
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  status: { flexShrink: 1, marginRight: Spacing.sm },
  column: { gap: Spacing.md, padding: Layout.horizontalPadding, paddingTop: 0 },
});
