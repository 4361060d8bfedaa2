/** The style of a centred text; see `AppText`. */
export const centredText: { textAlign: 'center' } = { textAlign: 'center' };
