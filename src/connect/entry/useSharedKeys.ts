import { useEffect } from 'react';
import { AppState } from 'react-native';
import { joinSharedTexts, routeSharedText } from '@/core/vkSetup/routeSharedText';
import { pushSharedKey } from '@/core/vkSetup/sharedKeys';
import { showKeyHint } from '@/core/vkSetup/showKeyHint';
import { clearSharedContent, getSharedContent } from '@/platform/sharedContent';

/** Takes VK keys that other apps share while a new account is set up. Anything else waits for the main screen. */
export function useSharedKeys(isEnabled: boolean) {
  useEffect(() => {
    if (!isEnabled) return;
    async function take() {
      const items = await getSharedContent();
      const route = routeSharedText(joinSharedTexts(items));
      if (route.kind === 'draft') return;
      clearSharedContent(items);
      if (route.kind === 'key') pushSharedKey(route.match);
      else showKeyHint(route.kind);
    }
    void take();
    const returning = AppState.addEventListener('change', (state) => {
      if (state === 'active') void take();
    });
    return () => returning.remove();
  }, [isEnabled]);
}
