// biome-ignore lint/correctness/useReactNativePlatformComponents: the browser has a twin of this module
import { ToastAndroid } from 'react-native';

export function showShortToast(text: string) {
  ToastAndroid.show(text, ToastAndroid.SHORT);
}
