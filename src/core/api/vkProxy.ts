import type { AxiosRequestConfig } from 'axios';
import { api } from '@/core/api/api';
import { validateReply } from '@/core/api/validateReply';
import type { Settings } from '@/records/settings/settings';
import { findCommunity } from '../community/communityIds';
import { captureAccountSession } from '../session/accountSession';
import { isVkRead, VkApiError } from './VkApiError';
import { waitForVkTurn } from './vkTurns';

// VK's error code for too many calls a second. It ignores such a call, so a retry is safe.
const TOO_MANY_CALLS = 6;
const MAX_TRIES = 6;

type ProxyReply<T> = { response: T; error?: { error_code: number; error_msg: string } | null };

const readReply = <T>(data: unknown) => {
  const reply = (data ?? {}) as ProxyReply<T>;
  return reply.error || reply.response !== undefined ? reply : undefined;
};

export type VkProxyClient = {
  /** Runs one VK method, for example "wall.get", and returns VK's result. */
  call: <T = unknown>(
    method: string,
    params?: Record<string, unknown>,
    config?: AxiosRequestConfig,
  ) => Promise<T>;
};

/** Calls VK's API through the service, with the user's own key ("admin") or a community's. */
export function createVkProxyApi(
  token_type: 'admin' | 'community',
  group_id?: string | number,
): VkProxyClient {
  return {
    async call<T>(method: string, params = {}, config?: AxiosRequestConfig) {
      const body = { token_type, group_id, method, params };
      // Noted before any wait, after which another account may be signed in.
      const _accountSession = config?._accountSession ?? captureAccountSession();
      const request = { ...config, _accountSession, _isRead: isVkRead(method) };
      for (let tries = 1; ; tries++) {
        if (token_type === 'admin') await waitForVkTurn();
        const reply = await api.post('/vk/proxy', body, request);
        const data = validateReply(reply.data, readReply<T>);
        if (!data.error) return data.response;
        const { error_code, error_msg } = data.error;
        if (error_code !== TOO_MANY_CALLS || tries === MAX_TRIES) {
          throw new VkApiError(error_code, error_msg, method);
        }
        await new Promise((resolve) => setTimeout(resolve, tries * 400));
      }
    },
  };
}

export function hasAdminToken(settings: Settings | null | undefined): boolean {
  return Boolean(settings?.vk_token);
}

export function hasCommunityToken(
  settings: Settings | null | undefined,
  groupId: string | null | undefined,
): boolean {
  return Boolean(groupId && findCommunity(settings?.groups, groupId)?.community_token);
}
