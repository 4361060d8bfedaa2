import { randomUUID } from 'node:crypto';

/** The account's initial data by family; a family without any starts empty. */
export type AccountData = { settings?: Record<string, unknown>; [family: string]: unknown };

export type Account = {
  id: string;
  /**
   * Identifies the account in requests without a sign-in: to VK's addresses, and from a test's browser by
   * cookie.
   */
  addressKey: string;
  tenantId: string;
  name: string;
  email: string;
  password: string;
  data: AccountData;
  /** The address was confirmed with a code. */
  emailVerified: boolean;
};

type Token = {
  account: Account;
  kind: 'access' | 'refresh' | 'test';
  live: boolean;
  expiresAt: number;
};

const ACCESS_LIFE = 60 * 60 * 1000;
const REFRESH_LIFE = 60 * 24 * ACCESS_LIFE;

const base64 = (value: unknown) => Buffer.from(JSON.stringify(value)).toString('base64url');

/** All state of one running service. Expired tokens stay, so that faults and logs still find their account. */
export class World {
  readonly accounts = new Map<string, Account>();
  /** Uploaded files by their path. */
  readonly files = new Map<string, { type: string; body: ArrayBuffer }>();
  readonly byAddressKey = new Map<string, Account>();
  private readonly tokens = new Map<string, Token>();

  createAccount(fields: Pick<Account, 'name' | 'email' | 'password'> & { data?: AccountData }) {
    const account: Account = {
      id: randomUUID(),
      addressKey: randomUUID(),
      tenantId: randomUUID(),
      data: {},
      emailVerified: false,
      ...fields,
    };
    this.accounts.set(emailKey(account.email), account);
    this.byAddressKey.set(account.addressKey, account);
    return account;
  }

  byEmail(email: unknown) {
    return typeof email === 'string' ? this.accounts.get(emailKey(email)) : undefined;
  }

  removeAccount(account: Account) {
    this.endTokens(account);
    this.accounts.delete(emailKey(account.email));
  }

  issueTokens(account: Account) {
    const expiresAt = Date.now() + ACCESS_LIFE;
    const payload = {
      sub: account.id,
      tenant_id: account.tenantId,
      exp: Math.floor(expiresAt / 1000),
      jti: randomUUID(),
    };
    const access = `${base64({ alg: 'HS256', typ: 'JWT' })}.${base64(payload)}.${randomUUID().replaceAll('-', '')}`;
    const refresh = randomUUID();
    this.tokens.set(access, { account, kind: 'access', live: true, expiresAt });
    this.tokens.set(refresh, {
      account,
      kind: 'refresh',
      live: true,
      expiresAt: Date.now() + REFRESH_LIFE,
    });
    return { access_token: access, refresh_token: refresh, token_type: 'bearer' };
  }

  /**
   * A token for the test that created the account: it never expires, and its requests are neither logged
   * nor disturbed.
   */
  issueTestToken(account: Account) {
    const token = `test-${randomUUID()}`;
    this.tokens.set(token, { account, kind: 'test', live: true, expiresAt: Infinity });
    return token;
  }

  findToken(text: unknown) {
    return typeof text === 'string' ? this.tokens.get(text) : undefined;
  }

  signedIn(text: string | undefined) {
    const token = this.findToken(text);
    if (token?.kind === 'refresh' || !token?.live || token.expiresAt <= Date.now())
      return undefined;
    return token.account;
  }

  /** A refresh token works once. */
  useRefreshToken(text: string) {
    const token = this.findToken(text);
    if (token?.kind !== 'refresh' || !token.live || token.expiresAt <= Date.now()) return undefined;
    token.live = false;
    return token.account;
  }

  endTokens(account: Account, kinds: Token['kind'][] = ['access', 'refresh']) {
    for (const token of this.tokens.values()) {
      if (token.account === account && kinds.includes(token.kind)) token.live = false;
    }
  }
}

const emailKey = (email: string) => email.trim().toLowerCase();

/**
 * State of a family for each account, created at its first use. The accessor is named `get…`:
 * `getVk(account)`.
 */
export const perAccount = <T>(create: (account: Account) => T) => kept(create);

/** State that a family keeps for all accounts together. */
export const perWorld = <T>(create: (world: World) => T) => kept(create);

function kept<K extends object, T>(create: (key: K) => T) {
  const states = new WeakMap<K, T>();
  return (key: K): T => {
    const known = states.get(key);
    if (known !== undefined) return known;
    const made = create(key);
    states.set(key, made);
    return made;
  };
}
