type Value = { name: string; value: string };

/** What stands for a variable in a text. */
export const toToken = (name: string) => `{${name}}`;

export const hasVariables = (text: string | null | undefined) => /\{[^{}]+\}/.test(text ?? '');

/** Also those of variables that were deleted or renamed. Names have no line breaks. */
export const findTokens = (text: string): string[] => [
  ...new Set(text.match(/\{[^\s{}][^{}\n]*\}/g)),
];

/** Replaces the tokens by their variables' values. A variable without a value leaves its token in the text. */
export const fillVariables = (text: string, variables: readonly Value[]): string =>
  variables.reduce(
    (filled, { name, value }) => (value ? filled.replaceAll(toToken(name), () => value) : filled),
    text,
  );

/** Whether a text can be the `typed` one with some values in place of its variables. */
export function isFilledFrom(text: string, typed: string): boolean {
  const [first = '', ...others] = typed.split(/\{[^{}]+\}/);
  if (others.length === 0) return text === typed;
  if (!text.startsWith(first) || !text.endsWith(others.at(-1) ?? '')) return false;
  let end = first.length;
  return others.every((part) => {
    const start = text.indexOf(part, end);
    end = start + part.length;
    return start >= 0;
  });
}
