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

/**
 * Whether a text on the wall is the `typed` one as the service has published it: with values in place of its variables,
 * and with UTM tags on its links, or short ones in their place.
 */
export function isPublishedFrom(text: string, typed: string): boolean {
  const shown = withoutTags(text).replace(/https?:\/\/vk\.cc\/\w+/g, SHORT_LINK);
  const [first = '', ...others] = withoutTags(typed)
    .replace(LINK, (link) => (shown.includes(link) ? link : SHORT_LINK))
    .split(/\{[^{}]+\}/);
  if (others.length === 0) return shown === first;
  if (!shown.startsWith(first) || !shown.endsWith(others.at(-1) ?? '')) return false;
  let end = first.length;
  return others.every((part) => {
    const start = shown.indexOf(part, end);
    end = start + part.length;
    return start >= 0;
  });
}

const LINK = /https?:\/\/[^\s|\]{]*[\p{L}\p{N}/]/gu;
const SHORT_LINK = 'vk.cc';

/** VK cuts off spaces and line breaks at the end. */
const withoutTags = (text: string) =>
  text.replace(/[?&]utm_\w+=[^\s&#|\]]*[\p{L}\p{N}]/gu, '').trimEnd();
