import { type Query, useQueryClient } from '@tanstack/react-query';
import { useEffect, useRef } from 'react';
import { useSettings } from '@/core/settings/settings';

const isOfVk = ({ queryKey }: Query) => /^(vk|post)-/.test(String(queryKey[0]));
const isQueueOfVk = ({ queryKey }: Query) =>
  queryKey[0] === 'vk-suggested' || queryKey[0] === 'vk-postponed';

/**
 * VK's replies depend on the connected VK page, and its queues on the connected communities, which no request
 * names: after a change they are loaded anew.
 */
export function useVkDataReload() {
  const client = useQueryClient();
  const { data: settings } = useSettings({ snapshot: true });
  const page = settings && `${settings.vk_auth?.kind} ${settings.vk_auth?.name}`;
  const communities = settings?.groups
    .map(({ group_id }) => group_id)
    .sort()
    .join();
  const known = useRef({ page, communities });
  useEffect(() => {
    const before = known.current;
    known.current = { page, communities };
    if (before.page !== undefined && before.page !== page) {
      void client.resetQueries({ predicate: isOfVk });
    } else if (before.communities !== undefined && before.communities !== communities) {
      void client.invalidateQueries({ predicate: isQueueOfVk });
    }
  }, [client, page, communities]);
}
