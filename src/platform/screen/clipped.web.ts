// With "hidden" a browser would still scroll the content to a focused element.
export const clipped = { overflow: 'clip' } as unknown as { overflow: 'hidden' };
