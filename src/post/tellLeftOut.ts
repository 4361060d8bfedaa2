import { toast } from '@/core/toast';
import { findWebLinks } from '@/text/links/findWebLinks';
import { describeLeftOut } from './attachmentKinds';

/** Names what a new post with this text does not take along; silent if it takes everything. */
export function tellLeftOut(text: string, attachments: readonly { type: string }[]): void {
  // VK attaches the link of a text by itself, and will do so again.
  const hasLink = findWebLinks(text).length > 0;
  const missed = attachments.filter(({ type }) => type !== 'link' || !hasLink);
  if (missed.length > 0) toast.info(describeLeftOut(missed));
}
