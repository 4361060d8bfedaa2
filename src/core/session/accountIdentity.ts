const isId = (value: unknown) => typeof value === 'string' && /^[A-Za-z0-9-]{1,128}$/.test(value);

/**
 * The account's id from its access token (a JWT), for data that stays on this device between its sign-ins. The
 * token is the user's own, so its signature and expiry don't matter.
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
