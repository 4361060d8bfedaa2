import { NavigationBar } from 'expo-navigation-bar';
import { StatusBar } from 'expo-status-bar';

/**
 * The phone's clock and its buttons, light on a dark page and dark on a light one. Left to itself Android draws
 * a white clock, and the buttons on a strip in the phone's theme instead of the app's.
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
