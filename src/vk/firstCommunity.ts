/** What `groups.getById` tells first: a bare list or an object around it, by the version of VK's interface. */
export function firstCommunity(reply: unknown): unknown {
  const groups = (reply as { groups?: unknown } | null)?.groups ?? reply;
  return Array.isArray(groups) ? groups[0] : groups;
}
