import { isAxiosError } from 'axios';
import { ActivityIndicator, StyleSheet } from 'react-native';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import { VK_HOME_URL } from '@/core/vkHosts';
import { useStoryViewers } from '@/garage/data/stories';
import type { StoryViewer } from '@/records/posts/story';
import { openContentUrl } from '@/text/links/openContentUrl';
import { AppAvatar } from '@/ui/kit/AppAvatar';
import { AppRow } from '@/ui/kit/AppRow';
import { AppText } from '@/ui/kit/AppText';
import { ErrorBanner } from '@/ui/list/ErrorBanner';
import { ValueSheet } from '@/ui/sheets/ValueSheet';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Spacing } from '@/ui/tokens';

type Props = { storyId: string | undefined; onClose: () => void };

export function StoryViewersSheet({ storyId, onClose }: Props) {
  return (
    <ValueSheet value={storyId} snapPoints={['60%']} onClose={onClose}>
      {(id) => (
        <>
          <AppText variant="heading" accessibilityRole="header" style={styles.title}>
            Кто посмотрел
          </AppText>
          <Viewers storyId={id} />
        </>
      )}
    </ValueSheet>
  );
}

function Viewers({ storyId }: { storyId: string }) {
  const { ink } = useAppTheme();
  const { data: viewers, error, refetch } = useStoryViewers(storyId);
  if (!viewers) {
    if (!error) return <ActivityIndicator color={ink.accent} style={styles.note} />;
    if (isAxiosError(error) && error.response?.status === 409)
      return <Note text="История истекла" />;
    return <ErrorBanner message={extractErrorMessage(error)} onRetry={() => void refetch()} />;
  }
  if (viewers.length === 0) return <Note text="Пока никто не посмотрел" />;
  return viewers.map((viewer) => {
    const name = getName(viewer);
    return (
      <AppRow
        key={viewer.user_id}
        nested
        title={name}
        left={<AppAvatar name={name} photo={viewer.photo_100} />}
        onPress={() => void openContentUrl(`${VK_HOME_URL}id${viewer.user_id}`)}
      />
    );
  });
}

const getName = ({ first_name, last_name, user_id }: StoryViewer) =>
  `${first_name} ${last_name}`.trim() || `id${user_id}`;

const Note = ({ text }: { text: string }) => (
  <AppText tone="sub" style={styles.note}>
    {text}
  </AppText>
);

const styles = StyleSheet.create({
  title: { marginBottom: Spacing.sm },
  note: { marginVertical: Spacing.xl, textAlign: 'center' },
});
