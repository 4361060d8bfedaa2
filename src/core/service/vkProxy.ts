import type { AxiosRequestConfig } from 'axios';
import { normalizeGroupId } from '@/core/connection/normalizeGroupId';
import { api } from '@/core/service/api';
import type { Settings } from '@/records/settings';

/** VK refused the call; `code` is VK's own. */
export class VkApiError extends Error {
  override name = 'VkApiError';

  constructor(
    readonly code: number,
    message: string,
  ) {
    super(message);
  }
}

type ProxyReply<T> = { response: T; error?: { error_code: number; error_msg: string } | null };

export type VkProxyClient = {
  /** Runs one VK method, for example "wall.get", and returns VK's result. */
  call: <T = unknown>(
    method: string,
    params?: Record<string, unknown>,
    config?: AxiosRequestConfig,
  ) => Promise<T>;
};

/** Runs VK's methods through the service with the user's own key ("admin") or a community's. */
export function createVkProxyApi(
  token_type: 'admin' | 'community',
  group_id?: string | number,
): VkProxyClient {
  return {
    async call<T>(method: string, params = {}, config?: AxiosRequestConfig) {
      const body = { token_type, group_id, method, params };
      const { data } = await api.post<ProxyReply<T>>('/vk/proxy', body, config);
      if (data.error) throw new VkApiError(data.error.error_code, data.error.error_msg);
      return data.response;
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
  if (!groupId) return false;
  const id = normalizeGroupId(groupId);
  const entry = settings?.groups?.find(({ group_id }) => normalizeGroupId(group_id) === id);
  return Boolean(entry?.community_token);
}
