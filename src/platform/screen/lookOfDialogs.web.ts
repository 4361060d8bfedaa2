/** Those that stand in for them here go with the browser's. */
export function setLookOfDialogs(_theme: 'system' | 'light' | 'dark') {}
