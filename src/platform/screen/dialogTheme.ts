import { Appearance } from 'react-native';

/** Makes the system's alerts, date and time dialogs use the app's theme. */
export function setDialogTheme(theme: 'system' | 'light' | 'dark') {
  Appearance.setColorScheme(theme === 'system' ? 'auto' : theme);
}
