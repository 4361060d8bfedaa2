import { Linking } from 'react-native';
import { buildSettings } from '@/platform/build/buildSettings';
import { showAlert } from '@/platform/dialogs/alert';
import { defaultServiceAddress, trimSlashes } from './serviceAddress';

/** Opens a page of the service's web site, such as "/oferta", outside the app. */
export async function openSitePage(path: string) {
  const site = trimSlashes(buildSettings.siteAddress) || defaultServiceAddress;
  try {
    await Linking.openURL(site + path);
  } catch {
    showAlert('Не удалось открыть страницу', `Откройте её в браузере: ${site}${path}`);
  }
}
