import { StyleSheet, View } from 'react-native';
import { logFailure } from '@/core/errors/localLog';
import { toast } from '@/core/toast';
import { openInAppBrowser } from '@/platform/dialogs/inAppBrowser';
import { AppLink } from '@/ui/kit/AppLink';
import { Spacing } from '@/ui/tokens';
import { getWallPostUrl } from '@/vk/wallPost';

const CABINET_URL = 'https://ord.yandex.ru/';

/** The address of a post on VK's site; null for an invalid id. */
export const ordVkPostUrl = (id: string | null | undefined): string | null =>
  id && /^-?[1-9]\d*_[1-9]\d*$/.test(id) ? getWallPostUrl(id) : null;

/** Leads to the cabinet of the ad registry's operator, and to the published post. */
export function OrdExternalLinks({ vkPostId }: { vkPostId?: string | null }) {
  const postUrl = ordVkPostUrl(vkPostId);
  return (
    <View style={styles.links}>
      <BrowserLink title="Кабинет Яндекс ОРД ↗" url={CABINET_URL} />
      {postUrl && <BrowserLink title="Пост ВК ↗" url={postUrl} />}
    </View>
  );
}

function BrowserLink({ title, url }: { title: string; url: string }) {
  async function open() {
    try {
      await openInAppBrowser(url);
    } catch {
      logFailure('[OrdExternalLinks] Failed to open browser');
      toast.error('Не удалось открыть ссылку в браузере');
    }
  }
  return <AppLink title={title} accessibilityRole="link" onPress={() => void open()} />;
}

const styles = StyleSheet.create({
  links: { flexDirection: 'row', flexWrap: 'wrap', columnGap: Spacing.lg },
});
