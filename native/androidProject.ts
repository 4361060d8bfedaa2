import { copyFile } from 'node:fs/promises';
import { join } from 'node:path';
import {
  AndroidConfig,
  type ConfigPlugin,
  withAndroidColors,
  withAndroidColorsNight,
  withAndroidStyles,
  withAppBuildGradle,
  withDangerousMod,
  withGradleProperties,
  withMainApplication,
} from 'expo/config-plugins';

/** Changes of the generated Android project for which app.config.ts has no settings. */
const androidProject: ConfigPlugin = (config) =>
  withAccent(withRoomyStorage(withOwnKey(withRequestsSentOnce(config))));

const { assignColorValue } = AndroidConfig.Colors;
const { assignStylesValue, getAppThemeGroup } = AndroidConfig.Styles;
const { updateAndroidBuildProperty } = AndroidConfig.BuildProperties;

/** The accent colour of the system's dialogs, whose buttons would be green by default. */
const withAccent: ConfigPlugin = (config) => {
  const light = withAndroidColors(config, (colors) => {
    assignColorValue(colors.modResults, { name: 'accent', value: '#e11d48' });
    return colors;
  });
  const both = withAndroidColorsNight(light, (colors) => {
    assignColorValue(colors.modResults, { name: 'accent', value: '#fb7185' });
    return colors;
  });
  return withAndroidStyles(both, (styles) => {
    const accent = { name: 'colorAccent', value: '@color/accent', parent: getAppThemeGroup() };
    styles.modResults = assignStylesValue(styles.modResults, { ...accent, add: true });
    return styles;
  });
};

// Raises AsyncStorage's limit of 6 MB, which cached comments could fill: then drafts could not be saved.
const withRoomyStorage: ConfigPlugin = (config) =>
  withGradleProperties(config, (gradle) => {
    updateAndroidBuildProperty(gradle.modResults, 'AsyncStorage_db_size_in_MB', '50');
    return gradle;
  });

// The template signs releases with a public key, with which anybody could sign an "update". Without RAZUDE_KEYSTORE
// Gradle refuses to build a release. Its passwords are read while Gradle runs, so that none is written to a file.
const releaseKey = `
def keystore = System.getenv('RAZUDE_KEYSTORE')
def keystoreFile = keystore ? rootDir.toPath().resolveSibling(keystore).toFile() : null
android {
    signingConfigs {
        release {
            storeFile = keystoreFile
            storePassword = System.getenv('RAZUDE_KEYSTORE_PASSWORD')
            keyPassword = System.getenv('RAZUDE_KEYSTORE_PASSWORD')
            keyAlias = System.getenv('RAZUDE_KEY_ALIAS')
        }
    }
    buildTypes.release.signingConfig = signingConfigs.release
}
`;

const withOwnKey: ConfigPlugin = (config) =>
  withAppBuildGradle(config, (gradle) => {
    const { modResults } = gradle;
    if (!modResults.contents.includes(releaseKey)) modResults.contents += releaseKey;
    return gradle;
  });

const START = 'loadReactNative(this)';

const withRequestsSentOnce: ConfigPlugin = (config) => {
  const started = withMainApplication(config, (application) => {
    const { modResults } = application;
    if (modResults.contents.includes('SendOnce')) return application;
    if (!modResults.contents.includes(START)) throw new Error(`MainApplication lacks ${START}`);
    modResults.contents = modResults.contents.replace(START, `SendOnce.install()\n    ${START}`);
    return application;
  });
  return withDangerousMod(started, [
    'android',
    async (project) => {
      const { projectRoot } = project.modRequest;
      const { path } = await AndroidConfig.Paths.getMainApplicationAsync(projectRoot);
      await copyFile(join(projectRoot, 'native/SendOnce.java'), join(path, '../SendOnce.java'));
      return project;
    },
  ]);
};

export default androidProject;
