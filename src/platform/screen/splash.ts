import * as SplashScreen from 'expo-splash-screen';

/** Keeps the splash screen visible until `hideSplash`. */
export function holdSplash() {
  SplashScreen.preventAutoHideAsync().catch(() => {});
}

export function hideSplash() {
  SplashScreen.hideAsync().catch(() => {});
}
