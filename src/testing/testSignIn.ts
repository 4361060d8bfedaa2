import { invalidateBaseUrl } from '@/core/api/serviceAddress';
import { useAuth } from '@/core/session/useAuth';
import { setSecureItem } from '@/platform/store/secureStore';
import { type TestAccountOptions, testAccount } from '../../service/testing/testAccount';

/** Connects the app to a test's own service and signs it in with a new account. */
export async function signInTestAccount(serviceUrl: string, options?: TestAccountOptions) {
  await setSecureItem('server_config_override', JSON.stringify({ url: serviceUrl }));
  invalidateBaseUrl();
  const account = await testAccount(serviceUrl, options);
  await useAuth.getState().setTokens(account.accessToken, account.refreshToken);
  return account;
}
