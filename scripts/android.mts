import { execFileSync, spawnSync } from 'node:child_process';
import { existsSync, globSync, readFileSync } from 'node:fs';
import { homedir } from 'node:os';
import { delimiter, join } from 'node:path';
import { writeAndroidProject } from './writeAndroidProject';

/** Builds the app for the connected phone and starts it there. */
const { PORT = '8000', APP_PORT = '8081', ANDROID_HOME, JAVA_HOME, PATH } = process.env;
const home = homedir();

// Gradle builds for minutes before it misses the key.
if (process.argv.some((option) => /release$/i.test(option))) {
  const { RAZUDE_KEYSTORE, RAZUDE_KEYSTORE_PASSWORD, RAZUDE_KEY_ALIAS } = process.env;
  if (!RAZUDE_KEYSTORE || !RAZUDE_KEYSTORE_PASSWORD || !RAZUDE_KEY_ALIAS) {
    giveUp(
      'No key for a release. Set RAZUDE_KEYSTORE, RAZUDE_KEYSTORE_PASSWORD and RAZUDE_KEY_ALIAS.',
    );
  }
  if (!existsSync(RAZUDE_KEYSTORE)) giveUp(`RAZUDE_KEYSTORE: there is no ${RAZUDE_KEYSTORE}.`);
}

const sdk = [ANDROID_HOME, join(home, 'Android/Sdk'), join(home, 'Library/Android/sdk')].find(
  (folder) => folder && existsSync(join(folder, 'platform-tools/adb')),
);
if (!sdk)
  giveUp('No Android SDK. Start Android Studio once: it installs one. Or set ANDROID_HOME.');

// React Native's Gradle plugin compiles with Java 17 only, and Android Studio brings a newer one.
const jdk = [
  JAVA_HOME ?? '',
  ...globSync([
    '/usr/lib/jvm/*',
    '/{opt/homebrew,usr/local}/opt/openjdk@17/libexec/openjdk.jdk/Contents/Home',
    '/Library/Java/JavaVirtualMachines/*/Contents/Home',
    join(home, 'Library/Java/JavaVirtualMachines/*/Contents/Home'),
    join(home, '.jdks/*'),
    join(home, '.sdkman/candidates/java/*'),
  ]),
].find(isJdk17);
if (!jdk) {
  giveUp(
    'No JDK 17. Install one, in Android Studio under "Gradle JDK", for example. Or set JAVA_HOME.',
  );
}

const adb = join(sdk, 'platform-tools/adb');
const devices = execFileSync(adb, ['devices'], { encoding: 'utf8' });
const ready = [...devices.matchAll(/^(\S+)\tdevice$/gm)].map(([, id = '']) => id);
if (ready.length === 0) {
  giveUp(
    'No phone. Connect one that allows USB debugging from this computer, or start an emulator.',
  );
}
// The app looks for the local service at the phone's own port 8000.
for (const id of ready) execFileSync(adb, ['-s', id, 'reverse', 'tcp:8000', `tcp:${PORT}`]);

writeAndroidProject('.');
const build = spawnSync('expo', ['run:android', '--port', APP_PORT, ...process.argv.slice(2)], {
  stdio: 'inherit',
  env: {
    ...process.env,
    ANDROID_HOME: sdk,
    JAVA_HOME: jdk,
    PATH: [PATH, join(sdk, 'platform-tools')].join(delimiter),
    EXPO_OFFLINE: '1',
    EXPO_NO_TELEMETRY: '1',
  },
});
process.exit(build.status ?? 1);

function isJdk17(folder: string) {
  const release = join(folder, 'release');
  return (
    existsSync(join(folder, 'bin/javac')) &&
    existsSync(release) &&
    /^JAVA_VERSION="17\b/m.test(readFileSync(release, 'utf8'))
  );
}

function giveUp(reason: string): never {
  console.error(reason);
  process.exit(1);
}
