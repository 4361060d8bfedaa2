import { useQuery } from '@tanstack/react-query';
import { api } from '../api/api';

export type Me = {
  id: string;
  email: string;
  /** "member": invited by the account's owner; "superadmin": the service's own staff. */
  role: string;
  tenant_id: string;
  tenant_name: string;
};

export function useMe(options?: { subscribed: boolean }) {
  return useQuery({
    queryKey: ['auth', 'me'],
    queryFn: async ({ signal }) => (await api.get<Me>('/auth/me', { signal })).data,
    ...options,
  });
}
