import { deepStrictEqual, match, ok } from 'node:assert';
import { execFileSync } from 'node:child_process';
import {
  cpSync,
  existsSync,
  globSync,
  mkdirSync,
  mkdtempSync,
  readdirSync,
  readFileSync,
  rmSync,
  symlinkSync,
} from 'node:fs';
import { tmpdir } from 'node:os';
import { join, resolve } from 'node:path';
import { FontFamily } from '../src/ui/tokens';
import { writeAndroidProject } from './writeAndroidProject';

const permissions = [
  'ACCESS_COARSE_LOCATION',
  'ACCESS_FINE_LOCATION',
  'INTERNET',
  'READ_EXTERNAL_STORAGE',
  'VIBRATE',
  'WRITE_EXTERNAL_STORAGE',
];

// What our Java and Kotlin call in React Native must be in the list of its functions.
const api = readFileSync('node_modules/react-native/ReactAndroid/api/ReactAndroid.api', 'utf8');
for (const file of globSync('native/**/*.{java,kt}')) {
  const code = readFileSync(file, 'utf8');
  for (const [, path = '', name] of code.matchAll(
    /^import (com\.facebook\.react\..*?(\w+));?$/gm,
  )) {
    const functions = api.split(`class ${path.replaceAll('.', '/')} `)[1]?.split('\n}')[0];
    ok(functions, `${file}: React Native has no ${path}`);
    for (const [call, called] of code.matchAll(new RegExp(`\\b${name}\\.(\\w+)\\(`, 'g'))) {
      ok(functions.includes(` fun ${called} (`), `${file}: React Native has no ${call})`);
    }
  }
}

/** Generates the Android project in a temporary folder and checks its settings, manifest and resources. */
const copy = mkdtempSync(join(tmpdir(), 'razude-native-'));
try {
  const sourcesOfIt = ['app.config.ts', 'assets', 'index.ts', 'native'];
  for (const name of [...sourcesOfIt, 'package.json', 'tsconfig.json']) {
    cpSync(name, join(copy, name), { recursive: true });
  }
  symlinkSync(resolve('node_modules'), join(copy, 'node_modules'));
  const readManifest = () =>
    readFileSync(join(copy, 'android/app/src/main/AndroidManifest.xml'), 'utf8');

  // The second project must have the new settings, and what Gradle has built for the first one.
  writeAndroidProject(copy, { ...process.env, RAZUDE_VERSION: '1.2.3', RAZUDE_CHANNEL: 'store' });
  match(readManifest(), /REQUEST_INSTALL_PACKAGES" tools:node="remove"/);
  const built = join(copy, 'android/app/build/outputs');
  mkdirSync(built, { recursive: true });
  writeAndroidProject(copy, { ...process.env, RAZUDE_VERSION: '1.2.4', RAZUDE_CHANNEL: 'direct' });
  ok(existsSync(built), 'What Gradle has built is lost');
  const manifest = readManifest();
  ok(
    !manifest.includes('REQUEST_INSTALL_PACKAGES'),
    'A direct build could not install its updates',
  );

  const gradle = readFileSync(join(copy, 'android/app/build.gradle'), 'utf8');
  match(gradle, /applicationId 'app\.razude'/);
  match(gradle, /versionCode 10204/);

  match(readFileSync(join(copy, 'android/gradle.properties'), 'utf8'), /^AsyncStorage_db_size/m);
  const sources = join(copy, 'android/app/src/main/java/app/razude');
  match(readFileSync(join(sources, 'MainApplication.kt'), 'utf8'), /SendOnce\.install\(\)/);
  ok(readdirSync(sources).includes('SendOnce.java'));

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

  // The local modules are linked by Gradle, which asks this command for them.
  const linked = execFileSync('expo-modules-autolinking', ['resolve', '-p', 'android', '--json'], {
    cwd: copy,
    encoding: 'utf8',
  });
  match(linked, /"app\.razude\.installer\.ApkInstallerModule"/);
  match(linked, /"app\.razude\.sharing\.SharedExtrasModule"/);

  const fonts = readdirSync(join(copy, 'android/app/src/main/assets/fonts'));
  const { regular, medium, semibold } = FontFamily;
  for (const face of [regular, `${regular}_italic`, medium, semibold]) {
    ok(fonts.includes(`${face}.ttf`), `No font file for ${face}`);
  }
} finally {
  rmSync(copy, { recursive: true, force: true });
}
