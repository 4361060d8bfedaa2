/** Style of a view whose content lies partly outside it and must not be seen there. */
export const clipped: { overflow: 'hidden' } = { overflow: 'hidden' };
