import { BackHandler } from 'react-native';

/**
 * Listens to the back button. The newest listener is called first; one that returns true has handled the press.
 * Returns a function that removes the listener.
 */
export function onHardwareBack(listener: () => boolean): () => void {
  // A new function for each call, because React Native ignores one that is registered already.
  const subscription = BackHandler.addEventListener('hardwareBackPress', () => listener());
  return () => subscription.remove();
}
