import type { QueryClient } from '@tanstack/react-query';
import { AxiosError, isAxiosError, isCancel } from 'axios';
import { z } from 'zod';
import { api } from '@/core/api/api';
import { UNREADABLE_REPLY } from '@/core/api/validateReply';
import { TeamWorkspaceSchema } from '@/records/team';
import { isDeniedWithoutCode, isTeamContextDenied } from './teamErrors';
import { TEAM_QUERY_KEY } from './teamKeys';
import type { TeamLifetime } from './teamLifetime';

type Method = 'get' | 'post' | 'put' | 'patch' | 'delete';

export type TeamClient = {
  readonly lifetime: TeamLifetime;
  /** Returns the reply, validated with the zod schema. An invalid one leaves a write's outcome unknown. */
  request<S extends z.ZodType>(
    method: Method,
    url: string,
    schema: S,
    body?: unknown,
  ): Promise<z.output<S>>;
};

export type TeamClientOptions = {
  /** Called when the account has lost the team or its access to it. */
  onDenied?: (error: unknown, url: string) => void;
  /** The service did not reply at all. */
  onUnavailable?: () => void;
  keepOpen?: boolean;
};

const isNetworkError = (error: unknown) =>
  isAxiosError(error) && !isCancel(error) && !error.response && error.code !== UNREADABLE_REPLY;

export function createTeamClient(
  lifetime: TeamLifetime,
  cache: QueryClient,
  { onDenied, onUnavailable, keepOpen = false }: TeamClientOptions = {},
): TeamClient {
  const { signal } = lifetime;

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
      api
        .get('/team/workspaces', { signal })
        .then(({ data }) => z.array(TeamWorkspaceSchema).parse(data)),
      api
        .get(`/team/workspaces/${id}`, { signal })
        .then(({ data }) => TeamWorkspaceSchema.parse(data)),
    ]);
    lifetime.assert();
    if ([list, single].some((one) => one.status === 'rejected' && isNetworkError(one.reason))) {
      onUnavailable?.();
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

  return {
    lifetime,
    async request(method, url, schema, body) {
      lifetime.assert();
      try {
        const { data, config } = await api.request({ method, url, data: body, signal });
        lifetime.assert();
        const reply = schema.safeParse(data);
        if (!reply.success) throw new AxiosError('Unreadable reply', UNREADABLE_REPLY, config);
        if (method !== 'get') {
          void cache.invalidateQueries({ queryKey: [TEAM_QUERY_KEY, lifetime.account.id] });
        }
        return reply.data;
      } catch (error) {
        lifetime.assert();
        if (onDenied && (await isDenial(error, url))) {
          lifetime.assert();
          onDenied(error, url);
          if (!keepOpen) lifetime.close();
        }
        if (isNetworkError(error)) onUnavailable?.();
        throw error;
      }
    },
  };
}
