/** Puts texts into one message. The service writes its sentences with or without a full stop, and may send none. */
export const joinSentences = (...sentences: (string | null | undefined | false)[]): string =>
  sentences
    .map((sentence) => (sentence || '').trim())
    .filter(Boolean)
    .map((text, index, { length }) =>
      index === length - 1 || /[.!?…]$/.test(text) ? text : `${text}.`,
    )
    .join(' ');
