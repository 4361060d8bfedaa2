import { Keyboard } from 'react-native';

/** Takes the keyboard from a field that is about to be covered. */
export const closeKeyboard = () => Keyboard.dismiss();
