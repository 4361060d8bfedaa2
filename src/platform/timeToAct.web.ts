/** Browsers have no such setting. */
export const getTimeToAct = async (usualMs: number) => usualMs;
