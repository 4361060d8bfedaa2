import { execFile } from 'node:child_process';
import { createHash } from 'node:crypto';
import { existsSync, readdirSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs';
import { basename, join, resolve } from 'node:path';
import { promisify } from 'node:util';

const sources = [
  'src',
  'assets',
  'index.ts',
  'app.config.ts',
  'metro.config.js',
  'scripts/zodLocales.js',
  'scripts/flashListLayout.js',
  'package-lock.json',
];

// Builds the bundle for browsers, unless there is one from the same sources, and returns its folder.
export async function buildWeb(stage?: string): Promise<string> {
  const folder = resolve('dist', stage ? basename(stage, '.tsx') : 'web');
  const stamp = join(folder, '.sources');
  const now = fingerprint(stage ? [...sources, stage] : sources);
  if (existsSync(stamp) && readFileSync(stamp, 'utf8') === now) return folder;

  const fresh = `${folder}-${process.pid}`;
  try {
    await promisify(execFile)('expo', ['export', '-p', 'web', '--output-dir', fresh], {
      env: {
        ...process.env,
        EXPO_OFFLINE: '1',
        EXPO_NO_TELEMETRY: '1',
        ...(stage && { RAZUDE_STAGE: resolve(stage) }),
      },
      timeout: 10 * 60_000,
    });
    writeFileSync(join(fresh, '.sources'), now);
    rmSync(folder, { recursive: true, force: true });
    renameSync(fresh, folder);
  } catch (error) {
    rmSync(fresh, { recursive: true, force: true });
    const { stdout = '', stderr = '' } = error as { stdout?: string; stderr?: string };
    throw new Error(`The browser bundle was not built:\n${stdout}\n${stderr || error}`);
  }
  return folder;
}

function fingerprint(paths: string[]) {
  const hash = createHash('sha1');
  for (const path of paths.filter((path) => existsSync(path)).flatMap(filesIn)) {
    hash.update(path).update(readFileSync(path));
  }
  for (const [name, value] of Object.entries(process.env)) {
    if (name.startsWith('RAZUDE_')) hash.update(`${name}=${value}`);
  }
  return hash.digest('hex');
}

function filesIn(path: string): string[] {
  if (/\.test\.tsx?$/.test(path)) return [];
  try {
    return readdirSync(path)
      .sort()
      .flatMap((name) => filesIn(join(path, name)));
  } catch {
    return [path];
  }
}
