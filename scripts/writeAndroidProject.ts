import { execFileSync } from 'node:child_process';
import { existsSync, mkdirSync, renameSync, rmSync } from 'node:fs';
import { dirname, join } from 'node:path';

// What Gradle has built: without it the next build takes as long as the first one.
const builtFolders = ['.gradle', 'build', 'app/.cxx', 'app/build'];

/**
 * Writes the Android project anew from `app.config.ts` and `native`, because Expo leaves old settings in an existing
 * one. What Gradle has built is kept.
 */
export function writeAndroidProject(root: string, settings: NodeJS.ProcessEnv = process.env) {
  const project = join(root, 'android');
  const former = join(root, '.cache/android');
  // A run that was interrupted has left the built folders there.
  if (existsSync(project) && !existsSync(former)) {
    mkdirSync(dirname(former), { recursive: true });
    renameSync(project, former);
  }
  rmSync(project, { recursive: true, force: true });
  execFileSync('expo', ['prebuild', root, '--platform', 'android', '--no-install'], {
    env: { ...settings, CI: '1', EXPO_OFFLINE: '1', EXPO_NO_TELEMETRY: '1' },
    stdio: ['ignore', 'inherit', 'inherit'],
    timeout: 10 * 60_000,
  });
  for (const folder of builtFolders) {
    if (existsSync(join(former, folder))) renameSync(join(former, folder), join(project, folder));
  }
  rmSync(former, { recursive: true, force: true });
}
