import { StyleSheet, View } from 'react-native';
import { HelpBeacon } from '@/ui/help/HelpBeacon';
import { AppLink } from '@/ui/kit/AppLink';
import { AppText } from '@/ui/kit/AppText';
import { ChipChoice } from '@/ui/kit/ChipChoice';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Spacing } from '@/ui/tokens';
import { STORY_ONLY_HINT, STORY_TARGET_OPTIONS, type StoryTarget } from './storyTarget';

const targets = STORY_TARGET_OPTIONS.map(({ key, label }) => ({ value: key, label }));

type Props = {
  target: StoryTarget;
  onChoose: (target: StoryTarget) => void;
  /** The story in one line. */
  summary: string;
  onConfigure: () => void;
};

/** Chooses between post, post with story, and story, and leads to the story's settings. */
export function StoryOptions({ target, onChoose, summary, onConfigure }: Props) {
  const { colors } = useAppTheme();
  return (
    <View style={[styles.block, { borderBottomColor: colors.sep }]}>
      <View style={styles.line}>
        <AppText tone="sub">Куда</AppText>
        <HelpBeacon topic="story_target" />
      </View>
      <ChipChoice options={targets} chosen={target} onChoose={onChoose} />
      {target === 'story' && (
        <AppText variant="note" tone="sub">
          {STORY_ONLY_HINT}
        </AppText>
      )}
      {target !== 'wall' && (
        <View style={styles.line}>
          <AppText tone="sub" style={styles.summary}>
            {summary}
          </AppText>
          <AppLink title="Настроить" accessibilityLabel="Настроить историю" onPress={onConfigure} />
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  block: {
    gap: Spacing.sm,
    paddingVertical: Spacing.md,
    borderBottomWidth: StyleSheet.hairlineWidth,
  },
  line: { flexDirection: 'row', alignItems: 'center', gap: Spacing.sm },
  summary: { flex: 1 },
});
