// A browser scrolls hidden content towards what it gives the focus or is asked to bring into view.
export const clipped = { overflow: 'clip' } as unknown as { overflow: 'hidden' };
