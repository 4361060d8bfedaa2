const isId = (value: unknown) => typeof value === 'string' && /^[A-Za-z0-9-]{1,128}$/.test(value);

/**
 * Names the account behind an access token, for what is kept on this device across sign-ins.
 * It only finds the account's own items, so the token's signature and expiry do not matter.
 */
export function accountIdentity(accessToken: string | null | undefined): string | null {
  const payload = accessToken?.split('.')[1];
  if (!payload || payload.length > 16_384 || !/^[A-Za-z0-9_-]+$/.test(payload)) return null;
  try {
    const json = atob(payload.replaceAll('-', '+').replaceAll('_', '/'));
    const { tenant_id: tenant, sub } = JSON.parse(json);
    return isId(tenant) && isId(sub) ? `${tenant}:${sub}` : null;
  } catch {
    return null;
  }
}
