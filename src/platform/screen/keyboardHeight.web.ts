/** A phone's browser makes the window smaller instead, and doesn't tell why. */
export const useKeyboardHeight = (): number | undefined => 0;
