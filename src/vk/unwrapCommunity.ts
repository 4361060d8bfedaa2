/** The first community in a reply of `groups.getById`, whose shape depends on the version of VK's API. */
export function unwrapCommunity(reply: unknown): unknown {
  const groups = (reply as { groups?: unknown } | null)?.groups ?? reply;
  return Array.isArray(groups) ? groups[0] : groups;
}
