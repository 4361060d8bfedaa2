/** The style of a view that must hide what lies outside it. */
export const clipped: { overflow: 'hidden' } = { overflow: 'hidden' };
