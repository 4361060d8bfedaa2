import { Linking } from 'react-native';
import { showAlert } from '@/platform/alert';
import { buildSettings } from '@/platform/buildSettings';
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
