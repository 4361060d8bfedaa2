import { StyleSheet, View } from 'react-native';
import { storyStatus } from '@/post/story/storyStatus';
import type { Story } from '@/records/posts/story';
import { formatDate } from '@/ui/format/formatDate';
import { AppText } from '@/ui/kit/AppText';
import { Spacing } from '@/ui/tokens';
import { useNow } from '@/ui/useNow';

const TONES = { deleted: 'err', expired: 'sub', active: 'text' } as const;

/** When a story went out and what has become of it. */
export function StoryTimes({ story }: { story: Story }) {
  const { kind, label } = storyStatus(story, useNow());
  return (
    <View style={styles.line}>
      <AppText variant="note" tone="sub">
        {formatDate(story.published_at, 'dd.MM')}
      </AppText>
      <AppText variant="note" tone={TONES[kind]}>
        {label}
      </AppText>
    </View>
  );
}

const styles = StyleSheet.create({ line: { flexDirection: 'row', gap: Spacing.sm } });
