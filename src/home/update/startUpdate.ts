import { Linking } from 'react-native';
import { logFailure } from '@/core/errors/localLog';
import { toast } from '@/core/toast';
import { canInstallApks, requestInstallPermission } from '@/platform/apkInstaller';
import { showConfirm } from '@/ui/showConfirm';
import { downloadAndInstall } from './downloadAndInstall';
import type { UpdateOffer } from './readUpdate';

/** Begins the update that was offered, and tells why it has failed. Resolves when the installer is open. */
export async function startUpdate({ version, downloadUrl, storeUrl }: UpdateOffer): Promise<void> {
  if (!downloadUrl) return openStore(storeUrl);
  if (!canInstallApks()) {
    const isAgreed = await showConfirm({
      title: 'Разрешение',
      message: 'Для установки обновлений нужно разрешить установку из этого приложения',
      yes: 'Открыть настройки',
    });
    if (isAgreed) requestInstallPermission();
    return;
  }
  toast.info('Скачивание обновления…');
  await downloadAndInstall(downloadUrl, `razude-v${version}.apk`).catch((error: Error) =>
    toast.error(error.message),
  );
}

async function openStore(storeUrl: string | undefined) {
  try {
    if (!storeUrl) throw new Error('The service gave no address');
    await Linking.openURL(storeUrl);
  } catch (error) {
    logFailure('The store was not opened:', error);
    toast.error('Не удалось открыть RuStore. Найдите Razude в магазине вручную');
  }
}
