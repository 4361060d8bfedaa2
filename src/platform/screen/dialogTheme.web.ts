/** In a browser these dialogs follow the browser's theme. */
export function setDialogTheme(_theme: 'system' | 'light' | 'dark') {}
