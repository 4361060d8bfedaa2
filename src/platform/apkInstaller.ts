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

const fileOf = (name: string) => new File(Paths.cache, name);

/** Loads a package into the cache, in the place of one that was left there. */
export async function downloadApk(address: string, name: string): Promise<void> {
  await File.downloadFileAsync(address, fileOf(name), { idempotent: true });
}

export async function deleteApk(name: string): Promise<void> {
  const file = fileOf(name);
  if (file.exists) file.delete();
}

/** Whether the file is a whole package of this very app. */
export const isOwnApk = async (name: string): Promise<boolean> =>
  (await installer?.isOwnPackage(fileOf(name).uri)) ?? true;

/** Hands it to Android's installer. While the app is in the background, nothing opens and nothing fails. */
export async function openApk(name: string): Promise<void> {
  if (!installer) throw new Error('This build lacks the installer');
  await installer.open(fileOf(name).contentUri);
}
