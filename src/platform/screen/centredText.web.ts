// Browsers ignore `textBreakStrategy`; this does the same.
export const centredText = { textAlign: 'center', textWrap: 'balance' } as { textAlign: 'center' };
