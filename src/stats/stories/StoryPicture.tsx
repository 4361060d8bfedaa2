import { Image } from 'expo-image';
import { View } from 'react-native';
import { resolveUrl } from '@/core/api/mediaAddress';
import type { Story } from '@/records/posts/story';
import { AppPress } from '@/ui/kit/AppPress';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius } from '@/ui/tokens';
import { getStoryTitle } from './storyFigures';

type Props = { story: Story; width: number; onOpen: (address: string) => void };

/** A story's portrait thumbnail; a press opens it full screen. */
export function StoryPicture({ story, width, onOpen }: Props) {
  const { colors } = useAppTheme();
  const address = resolveUrl(story.photo_url);
  const shape = {
    width,
    height: (width * 16) / 9,
    borderRadius: Radius.sm,
    backgroundColor: colors.g3,
  };
  if (!address) return <View style={shape} />;
  return (
    <AppPress
      onPress={() => onOpen(address)}
      accessibilityLabel={`Картинка истории: ${getStoryTitle(story)}`}
    >
      <Image
        source={address}
        recyclingKey={address}
        contentFit="cover"
        cachePolicy="memory-disk"
        style={shape}
      />
    </AppPress>
  );
}
