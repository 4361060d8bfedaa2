/** Nothing to do: a browser takes the focus from a field as soon as it is hidden. */
export const closeKeyboard = () => {};
