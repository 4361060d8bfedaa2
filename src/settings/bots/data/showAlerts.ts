import { Linking } from 'react-native';
import { logFailure } from '@/core/errors/localLog';
import { showAlert } from '@/platform/dialogs/alert';
import type { BotAlert } from './botConnectionTest';

/** Shows the alerts one after another. */
export async function showAlerts(alerts: readonly BotAlert[]) {
  for (const { title, message, action } of alerts) {
    await new Promise<void>((resolve) => {
      const open = (url: string) =>
        Linking.openURL(url).catch(() => logFailure('Settings: open community failed'));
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
