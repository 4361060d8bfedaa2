import type { QueryClient } from '@tanstack/react-query';
import { isCancel } from 'axios';
import { extractErrorMessage, garageConflict } from '@/core/errors/errorTexts';
import { toast } from '@/ui/toast';
import { invalidateGarageList } from '../garageList';
import { changeItems } from '../garageListChange';
import {
  type GarageMutationContext,
  type GarageOptimisticContext,
  rollbackGarageMutation,
} from './garageMutation';
import { isPublishOutcomeUnknown, PUBLISH_UNKNOWN_TEXT } from './publishPost';
import { refreshGarageActionConflict } from './refreshGarageActionConflict';

type Failure = {
  error: Error;
  id: string;
  ahead: GarageOptimisticContext | undefined;
  context: GarageMutationContext;
};

/** Takes a failed action on one item back and tells the user, once. */
export async function failGarageAction(
  client: QueryClient,
  { error, id, ahead, context }: Failure,
): Promise<void> {
  rollbackGarageMutation(client, context, ahead);
  if (isCancel(error)) return;
  if (await refreshGarageActionConflict(error, id, context, client)) return;
  toast.error(extractErrorMessage(error));
}

/** The same for a publication, which may have gone out although no reply came. */
export async function failGaragePublication(client: QueryClient, failure: Failure): Promise<void> {
  const { error, id, ahead, context } = failure;
  if (isCancel(error) || !isPublishOutcomeUnknown(error)) return failGarageAction(client, failure);
  // Neither "sent" nor "not sent" would be true, and the latter invites a second publication.
  const prev =
    ahead?.prev &&
    changeItems(ahead.prev, (item) =>
      item.id === id ? { ...item, status: 'queued', fail_reason: null } : item,
    );
  rollbackGarageMutation(client, context, { ...ahead, prev });
  toast.error(PUBLISH_UNKNOWN_TEXT);
}

/** Asks for the list anew, unless a conflict has already brought the fresh item. */
export function settleGarageAction(
  client: QueryClient,
  { error, ahead, context }: Omit<Failure, 'id' | 'error'> & { error: Error | null },
): void {
  if (error && garageConflict(error) && !ahead?.reloadOwed) return;
  void invalidateGarageList(client, context.key);
}
