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
