// As long as VK's own, so that the app recognises them in a shared text.
const REST = '-Zk3Qd8vRt5Lw1Xn7Yb2Hm9Ps4Jc6Gf0Ua';

export const ownKey = `vk1.a.own${REST}${REST}`;

/** A community's key. Without the right to messages it is there to be rejected by the app. */
export const communityKey = (id: number, messages = true) =>
  `vk1.a.community${id}${messages ? '' : '-silent'}${REST}${REST}`;

export function readCommunityKey(key: string) {
  const [, id, silent] = /^vk1\.a\.community(\d+)(-silent)?/.exec(key) ?? [];
  return id ? { id: Number(id), messages: !silent } : undefined;
}
