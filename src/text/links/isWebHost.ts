const LABEL = /^[\p{L}\p{N}](?:[\p{L}\p{N}-]*[\p{L}\p{N}])?$/u;
const TOP_LABEL = /^(?:\p{L}{2,63}|xn--[a-z\d-]+)$/iu;

export function isWebHost(host: string): boolean {
  const labels = host.split('.');
  const top = labels.pop() ?? '';
  return labels.length > 0 && TOP_LABEL.test(top) && labels.every((label) => LABEL.test(label));
}
