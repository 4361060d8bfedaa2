import { toast } from '@/core/toast';
import { pluralize } from '@/ui/format/formatNumber';

/**
 * Says once that edits have become drafts of new posts, the last of which the user can open with `onOpen`. `notices` has
 * one for each; several are only counted.
 */
export function tellRecovered(notices: readonly string[], onOpen: () => void): void {
  const [first] = notices;
  if (!first) return;
  const posts = pluralize(notices.length, 'пост', 'поста', 'постов');
  const text = notices.length > 1 ? `${posts} уже не изменить, правки ждут под «+»` : first;
  toast.info(text, { label: 'Открыть', onPress: onOpen }, 10_000);
}
