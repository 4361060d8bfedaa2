const EMOJI =
  /[\p{Extended_Pictographic}\p{Emoji_Modifier}\p{Regional_Indicator}]|\u200D|\uFE0F|\u20E3/gu;

/** Replaces emoji by spaces. Otherwise one beside a link, as in "👉site.ru/a🔥", would be taken for a part of the URL. */
export const blankEmoji = (text: string): string =>
  text.replace(EMOJI, ({ length }) => ' '.repeat(length));
