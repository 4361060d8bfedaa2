/** Names the community in the question before a publication: another device may have switched the active one. */
export const withCommunity = (message: string, name: string | null | undefined | false): string =>
  name ? `${message}\n\nСообщество: ${name}` : message;
