import { deepStrictEqual, match, ok } from 'node:assert';
import { execFileSync } from 'node:child_process';
import { cpSync, mkdtempSync, readdirSync, readFileSync, rmSync, symlinkSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join, resolve } from 'node:path';
import { FontFamily } from '../src/ui/tokens';

const permissions = [
  'ACCESS_COARSE_LOCATION',
  'ACCESS_FINE_LOCATION',
  'INTERNET',
  'READ_EXTERNAL_STORAGE',
  'REQUEST_INSTALL_PACKAGES',
  'VIBRATE',
  'WRITE_EXTERNAL_STORAGE',
];

/** Generates the Android project in a temporary folder and checks its manifest and resources. */
const copy = mkdtempSync(join(tmpdir(), 'razude-native-'));
try {
  const sourcesOfIt = ['app.config.ts', 'assets', 'index.ts', 'native'];
  for (const name of [...sourcesOfIt, 'package.json', 'tsconfig.json']) {
    cpSync(name, join(copy, name), { recursive: true });
  }
  symlinkSync(resolve('node_modules'), join(copy, 'node_modules'));
  execFileSync('expo', ['prebuild', copy, '--platform', 'android', '--no-install'], {
    env: { ...process.env, CI: '1', EXPO_OFFLINE: '1', EXPO_NO_TELEMETRY: '1' },
    stdio: ['ignore', 'inherit', 'inherit'],
    timeout: 10 * 60_000,
  });

  match(
    readFileSync(join(copy, 'android/app/build.gradle'), 'utf8'),
    /applicationId 'app\.razude'/,
  );

  match(readFileSync(join(copy, 'android/gradle.properties'), 'utf8'), /^AsyncStorage_db_size/m);
  const sources = join(copy, 'android/app/src/main/java/app/razude');
  match(readFileSync(join(sources, 'MainApplication.kt'), 'utf8'), /SendOnce\.install\(\)/);
  ok(readdirSync(sources).includes('SendOnce.java'));

  const manifest = readFileSync(join(copy, 'android/app/src/main/AndroidManifest.xml'), 'utf8');
  const asked = [
    ...manifest.matchAll(/<uses-permission android:name="android\.permission\.(\w+)"([^>]*)>/g),
  ]
    .filter(([, , rest]) => !rest?.includes('tools:node="remove"'))
    .map(([, name]) => name);
  deepStrictEqual(asked.sort(), permissions);

  const filters = [...manifest.matchAll(/<intent-filter[\s\S]*?<\/intent-filter>/g)].map(
    ([filter]) =>
      [...filter.matchAll(/action\.(\w+)|android:(?:scheme|mimeType)="([^"]+)"/g)]
        .map(([, action, data]) => action ?? data)
        .join(' '),
  );
  deepStrictEqual(filters, [
    'MAIN',
    'VIEW razude',
    'SEND text/plain image/*',
    'SEND_MULTIPLE image/*',
  ]);

  // The local module is linked by Gradle, which asks this command for it.
  const linked = execFileSync('expo-modules-autolinking', ['resolve', '-p', 'android', '--json'], {
    cwd: copy,
    encoding: 'utf8',
  });
  match(linked, /"app\.razude\.installer\.ApkInstallerModule"/);

  const fonts = readdirSync(join(copy, 'android/app/src/main/assets/fonts'));
  const { regular, medium, semibold } = FontFamily;
  for (const face of [regular, `${regular}_italic`, medium, semibold]) {
    ok(fonts.includes(`${face}.ttf`), `No font file for ${face}`);
  }
} finally {
  rmSync(copy, { recursive: true, force: true });
}
