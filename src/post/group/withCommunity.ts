/** The question before a post goes out also says where to: the community in use may have become another one. */
export const withCommunity = (message: string, name: string | null | undefined | false): string =>
  name ? `${message}\n\nСообщество: ${name}` : message;
