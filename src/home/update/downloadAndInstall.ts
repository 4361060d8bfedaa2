import { AppState } from 'react-native';
import { create } from 'zustand';
import { logError } from '@/core/errors/localLog';
import { deleteApk, downloadApk, isOwnApk, openApk } from '@/platform/apkInstaller';

const useRunning = create<{ work?: Promise<void> }>(() => ({}));

export const useIsDownloading = () => useRunning(({ work }) => work !== undefined);

/**
 * Downloads a package and opens Android's installer with it. Throws errors whose message is for the user. A
 * second call joins the first, also for another version: a second download would delete the file under it.
 */
export function downloadAndInstall(address: string, fileName: string): Promise<void> {
  const running = useRunning.getState().work;
  if (running) return running;
  // The name comes from the service and becomes a path.
  const name = fileName.replace(/[^A-Za-z\d.+-]/g, '');
  const work = install(address, name).finally(() => useRunning.setState({ work: undefined }));
  useRunning.setState({ work });
  return work;
}

async function install(address: string, name: string): Promise<void> {
  try {
    await downloadApk(address, name);
  } catch (error) {
    // An incomplete package would only take up storage.
    await drop(name);
    throw fail(error, explainDownload(error, address));
  }
  if (!(await isOwnApk(name).catch(() => false))) {
    await drop(name);
    throw fail(
      'a foreign or broken package',
      'Вместо обновления пришёл другой файл. Попробуйте позже',
    );
  }
  try {
    await untilInFront();
    await openApk(name);
  } catch (error) {
    throw fail(error, 'APK скачан, но не удалось открыть установщик Android');
  }
}

function explainDownload(error: unknown, address: string): string {
  const reason = String(error);
  if (/ENOSPC|No space left/i.test(reason)) {
    return 'Не удалось скачать обновление: на телефоне не хватает места';
  }
  const status = /status: (\d{3})/.exec(reason)?.[1];
  return `Не удалось скачать обновление (${status ? `сервер ответил ${status}` : `нет связи с сервером ${address}`})`;
}

function fail(reason: unknown, text: string): Error {
  logError(`The update was not installed: ${reason instanceof Error ? reason.message : reason}`);
  return new Error(text);
}

const drop = (name: string) => deleteApk(name).catch(() => {});

/** Android opens no installer for an app in the background, and reports no error. */
function untilInFront(): Promise<void> {
  if (AppState.currentState === 'active') return Promise.resolve();
  return new Promise((resolve) => {
    const subscription = AppState.addEventListener('change', (state) => {
      if (state !== 'active') return;
      subscription.remove();
      resolve();
    });
  });
}
