import type { LucideIcon } from 'lucide-react-native';
import Eye from 'lucide-react-native/icons/eye';
import Link from 'lucide-react-native/icons/link';
import { StyleSheet, View } from 'react-native';
import type { Story } from '@/records/posts/story';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';
import { StoryPicture } from './StoryPicture';
import { StoryTimes } from './StoryTimes';
import { getStoryTitle, statValue } from './storyFigures';

type Props = {
  story: Story;
  onPress: (story: Story) => void;
  onOpenImage: (address: string) => void;
};

export function StoryRow({ story, onPress, onOpenImage }: Props) {
  const { colors } = useAppTheme();
  const { views, open_link } = story.stats;
  return (
    <View style={[styles.card, { backgroundColor: colors.g1 }]}>
      <StoryPicture story={story} width={45} onOpen={onOpenImage} />
      <AppPress onPress={() => onPress(story)} style={styles.texts}>
        <AppText variant="row" numberOfLines={1}>
          {getStoryTitle(story)}
        </AppText>
        <StoryTimes story={story} />
        <View style={styles.figures}>
          <Figure icon={Eye} name="Просмотры" value={statValue(views)} />
          <Figure icon={Link} name="Переходы по ссылке" value={statValue(open_link)} />
        </View>
      </AppPress>
    </View>
  );
}

function Figure({ icon, name, value }: { icon: LucideIcon; name: string; value: string }) {
  return (
    <View accessible accessibilityLabel={`${name}: ${value}`} style={styles.figure}>
      <AppIcon icon={icon} size={14} />
      <AppText variant="note" tone="sub">
        {value}
      </AppText>
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.md,
    marginHorizontal: Spacing.lg,
    marginBottom: Spacing.sm,
    padding: Spacing.md,
    borderRadius: Radius.card,
  },
  texts: { flex: 1, alignSelf: 'stretch', gap: Spacing.xs },
  figures: { flexDirection: 'row', gap: Spacing.lg },
  figure: { flexDirection: 'row', alignItems: 'center', gap: Spacing.xs },
});
