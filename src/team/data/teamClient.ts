import type { QueryClient } from '@tanstack/react-query';
import { type AxiosRequestConfig, isAxiosError, isCancel } from 'axios';
import { api } from '@/core/api/api';
import {
  type Shape,
  UNREADABLE_REPLY,
  validateListReply,
  validateReply,
} from '@/core/api/validateReply';
import { TeamWorkspaceSchema } from '@/records/team';
import { isDeniedWithoutCode, isTeamContextDenied } from './teamErrors';
import { TEAM_QUERY_KEY } from './teamKeys';
import type { TeamLifetime } from './teamLifetime';

type Method = 'get' | 'post' | 'put' | 'patch' | 'delete';

export type TeamClient = {
  readonly lifetime: TeamLifetime;
  /**
   * Returns the reply, validated. An invalid one leaves a write's outcome unknown. However a write
   * ends, it reloads the lists.
   */
  request<T>(
    method: Method,
    url: string,
    shape: Shape<T>,
    body?: unknown,
    options?: Pick<AxiosRequestConfig, '_anyReply'>,
  ): Promise<T>;
  /** Loads every team list of the account again; waits for those on screen. */
  reload(): Promise<void>;
};

export type TeamListeners = {
  /**
   * Called when the account has lost the team or its access to it. The client then sends nothing more; without a
   * listener it stays open, for nobody would replace it.
   */
  onDenied?: (error: unknown, url: string) => void;
  /** The service did not reply at all. */
  onUnavailable?: () => void;
};

const isNetworkError = (error: unknown) =>
  isAxiosError(error) && !isCancel(error) && !error.response && error.code !== UNREADABLE_REPLY;

export function createTeamClient(
  lifetime: TeamLifetime,
  cache: QueryClient,
  getListeners: () => TeamListeners = () => ({}),
): TeamClient {
  async function isDenial(error: unknown, url: string): Promise<boolean> {
    if (isCancel(error)) return false;
    if (isTeamContextDenied(error)) return true;
    return isDeniedWithoutCode(error) && isWorkspaceLost(url);
  }

  /** Asks whether the whole workspace is gone for this account, or only what `url` named. */
  async function isWorkspaceLost(url: string): Promise<boolean> {
    const id = /^\/team\/workspaces\/([^/?]+)/.exec(url)?.[1];
    if (!id) return false;
    const [list, single] = await Promise.allSettled([
      api.get('/team/workspaces').then(({ data }) => validateListReply(data, TeamWorkspaceSchema)),
      api.get(`/team/workspaces/${id}`).then(({ data }) => TeamWorkspaceSchema.parse(data)),
    ]);
    lifetime.assert();
    if ([list, single].some((one) => one.status === 'rejected' && isNetworkError(one.reason))) {
      getListeners().onUnavailable?.();
    }
    if (list.status === 'rejected' || list.value.some((workspace) => workspace.id === id)) {
      return false;
    }
    return (
      single.status === 'rejected' &&
      !isCancel(single.reason) &&
      (isTeamContextDenied(single.reason) || isDeniedWithoutCode(single.reason))
    );
  }

  const reload = () => cache.invalidateQueries({ queryKey: [TEAM_QUERY_KEY, lifetime.account.id] });

  return {
    lifetime,
    reload,
    async request(method, url, shape, body, options) {
      lifetime.assert();
      try {
        const { data } = await api.request({ ...options, method, url, data: body });
        lifetime.assert();
        return validateReply(data, shape);
      } catch (error) {
        lifetime.assert();
        if (getListeners().onDenied && (await isDenial(error, url))) {
          lifetime.assert();
          const { onDenied } = getListeners();
          onDenied?.(error, url);
          if (onDenied) lifetime.close();
        }
        if (isNetworkError(error)) getListeners().onUnavailable?.();
        throw error;
      } finally {
        if (method !== 'get') void reload();
      }
    },
  };
}
