/** 12345 is "12 345", held together by no-break spaces. */
export const groupDigits = (count: number) => String(count).replace(/\B(?=(\d{3})+$)/g, '\u00A0');
