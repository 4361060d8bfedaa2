import { requireOptionalNativeModule } from 'expo';
import { File, Paths } from 'expo-file-system';

/** The app's own module, `native/installer`. */
type ApkInstaller = {
  canInstall(): boolean;
  requestInstallPermission(): void;
  isOwnPackage(fileUri: string): Promise<boolean>;
  open(contentUri: string): Promise<void>;
};

const installer = requireOptionalNativeModule<ApkInstaller>('ApkInstaller');

/** Whether Android lets this app install packages now. */
export const canInstallApks = (): boolean => installer?.canInstall() ?? true;

/** Opens the system's page on which the user allows it. */
export const requestInstallPermission = (): void => installer?.requestInstallPermission();

const getCacheFile = (name: string) => new File(Paths.cache, name);

/** Downloads a package into the cache, in place of earlier ones. */
export async function downloadApk(address: string, name: string): Promise<void> {
  for (const entry of Paths.cache.list()) if (entry.name.endsWith('.apk')) entry.delete();
  await File.downloadFileAsync(address, getCacheFile(name), { idempotent: true });
}

export async function deleteApk(name: string): Promise<void> {
  const file = getCacheFile(name);
  if (file.exists) file.delete();
}

/** True when the file is a complete package of this app. */
export const isOwnApk = async (name: string): Promise<boolean> =>
  (await installer?.isOwnPackage(getCacheFile(name).uri)) ?? true;

/** Opens Android's installer. In the background nothing happens, not even an error. */
export async function openApk(name: string): Promise<void> {
  if (!installer) throw new Error('This build lacks the installer');
  await installer.open(getCacheFile(name).contentUri);
}
