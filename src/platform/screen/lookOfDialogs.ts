import { Appearance } from 'react-native';

/** The phone's own alerts, date and time dialogs take the theme that the user chose for the app. */
export function setLookOfDialogs(theme: 'system' | 'light' | 'dark') {
  Appearance.setColorScheme(theme === 'system' ? 'auto' : theme);
}
