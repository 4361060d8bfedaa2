import { logError } from '@/core/errors/localLog';
import { toast } from '@/core/toast';
import { showConfirm } from '@/ui/showConfirm';
import { checkVersion, installedVersion, isStoreBuild } from './checkVersion';
import type { Changes, UpdateOffer } from './readUpdate';
import { startUpdate } from './startUpdate';

let isChecking = false;

/** The check that the user starts. It shows its outcome, and offers the update. */
export async function checkForUpdateInteractive(): Promise<void> {
  if (isChecking) return;
  isChecking = true;
  try {
    const found = await checkVersion();
    const latest = `Установлена последняя версия (${installedVersion})`;
    if (found === 'latest') toast.success(latest);
    else if (found !== 'unknown') void offer(found);
    else toast.info(isStoreBuild() ? latest : 'Не удалось получить информацию о версии');
  } catch (error) {
    logError(`No word of versions: ${(error as Error).message}`);
    toast.error('Не удалось проверить обновления');
  } finally {
    isChecking = false;
  }
}

async function offer(found: UpdateOffer) {
  const isStore = isStoreBuild();
  const versions = `Версия ${found.version} (текущая: ${installedVersion})`;
  const isAgreed = await showConfirm({
    title: 'Доступно обновление',
    message: isStore
      ? `${versions}. Обновление устанавливается через RuStore.`
      : versions + listChanges(found.changelog),
    yes: isStore ? 'Открыть RuStore' : 'Скачать',
    no: 'Позже',
  });
  if (isAgreed) await startUpdate(found);
}

function listChanges(changelog: readonly Changes[]): string {
  if (changelog.length === 0) return '';
  const lines = changelog.flatMap(({ version, changes }) =>
    changelog.length > 1 ? ['', `v${version}:`, ...changes] : changes,
  );
  return ['\n', 'Что нового:', ...lines].join('\n');
}
