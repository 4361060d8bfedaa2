import { toast } from '@/core/toast';
import { describeLeftOut } from './attachmentKinds';

/** Names what a new post does not take along; silent if it takes everything. */
export function tellLeftOut(attachments: readonly { type: string }[]): void {
  if (attachments.length > 0) toast.info(describeLeftOut(attachments));
}
