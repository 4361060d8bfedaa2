import { NavigationBar } from 'expo-navigation-bar';
import { StatusBar } from 'expo-status-bar';

/**
 * Colours the status bar and the navigation bar to fit the app's theme. By default Android uses white icons in
 * the status bar and the phone's theme in the navigation bar.
 */
export function SystemBars({ isDark }: { isDark: boolean }) {
  const style = isDark ? 'light' : 'dark';
  return (
    <>
      <StatusBar style={style} />
      <NavigationBar style={style} />
    </>
  );
}
