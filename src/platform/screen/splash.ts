import * as SplashScreen from 'expo-splash-screen';

let tellShown: () => void;

/** Resolves once the first screen is visible. What it doesn't need waits for this. */
export const firstScreenShown = new Promise<void>((resolve) => {
  tellShown = resolve;
});

/** Keeps the splash screen visible until `hideSplash`. */
export function holdSplash() {
  SplashScreen.preventAutoHideAsync().catch(() => {});
}

export function hideSplash() {
  SplashScreen.hideAsync().catch(() => {});
  tellShown();
}
