import { TextInput } from 'react-native';

/** The text field that is being typed into, if there is one. */
export const getFocusedField = () => TextInput.State.currentlyFocusedInput();
