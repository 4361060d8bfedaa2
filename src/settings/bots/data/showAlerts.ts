import { Linking } from 'react-native';
import { showAlert } from '@/platform/dialogs/alert';
import type { BotAlert } from './botConnectionTest';

/** Shows the alerts one after another. */
export async function showAlerts(alerts: readonly BotAlert[]) {
  for (const { title, message, action } of alerts) {
    await new Promise<void>((resolve) => {
      const open = (url: string) =>
        Linking.openURL(url).catch(() => console.warn('Settings: open community failed'));
      showAlert(
        title,
        message,
        [
          ...(action
            ? [
                {
                  text: action.label,
                  onPress: () => {
                    void open(action.url);
                    resolve();
                  },
                },
              ]
            : []),
          { text: 'ОК', onPress: resolve },
        ],
        { onDismiss: resolve },
      );
    });
  }
}
