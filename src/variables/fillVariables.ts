type Value = { name: string; value: string };

/** What stands for a variable in a text. */
export const toToken = (name: string) => `{${name}}`;

export const hasVariables = (text: string | null | undefined) => /\{[^{}]+\}/.test(text ?? '');

/** Replaces the tokens by their variables' values. A variable without a value leaves its token in the text. */
export const fillVariables = (text: string, variables: readonly Value[]): string =>
  variables.reduce(
    (filled, { name, value }) => (value ? filled.replaceAll(toToken(name), () => value) : filled),
    text,
  );
