import { accountIdentity } from './accountIdentity';

const token = (claims: object) =>
  `head.${Buffer.from(JSON.stringify(claims)).toString('base64url')}.signature`;

test('an access token names its account, and nothing else does', () => {
  expect(accountIdentity(token({ tenant_id: 't1', sub: 'u-42', name: 'Анна' }))).toBe('t1:u-42');
  for (const unusable of [
    null,
    'no-payload',
    `${token({ tenant_id: 't1', sub: 'u1' }).split('.').slice(0, 2).join('.')}=.signature`,
    token({ tenant_id: 't1', sub: 42 }),
    token({ tenant_id: 't1', sub: 'a_b' }),
    token({ tenant_id: 't1', sub: 'a'.repeat(129) }),
    token({ tenant_id: 't1', sub: 'u1', padding: 'a'.repeat(16_384) }),
  ]) {
    expect(accountIdentity(unusable)).toBeNull();
  }
});
