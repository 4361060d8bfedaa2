/*
 * Offers the two ways to take a wall post: into the garage or into a new draft. The post is first
 * reduced to its content and its source. The source address then ties the parts together: the
 * saving mark, the taken mark and the saved body use the same one. A successful save makes the
 * garage queries stale.
 */
import { useQueryClient } from '@tanstack/react-query';
import { isCancel } from 'axios';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import { saveToGarage, useIsSaving } from '@/found/toGarage';
import { GARAGE_KEY } from '@/garage/data/scope/garageScope';
import { useIsTaken } from '@/garage/data/takenPosts';
import type { CreativityDraft } from '@/navigation/CreativityDraft';
import { TakeActions } from '@/post/card/TakeActions';
import type { WallPost } from '@/records/vk';
import { toast } from '@/ui/toast';
import type { Authors } from '@/vk/authors';
import { extractPostContent, hasContent, sourceOf } from './extractPostContent';

type Props = {
  post: WallPost;
  authors: Authors;
  onToCreativity: (draft: CreativityDraft) => void;
};

/** What can be done with a post found on somebody's wall. */
export function VkEntityPostActions({ post, authors, onToCreativity }: Props) {
  const client = useQueryClient();
  const content = extractPostContent(post);
  // Keep the two lookups below and the `source_url` in `save` on this same address. With a
  // different one, the button would not reflect the save it started.
  const source = sourceOf(post, authors);
  const isSaving = useIsSaving(source.sourceUrl);
  const isInGarage = useIsTaken(source.sourceUrl);

  // Catches failures of the save itself, which lets the press handler drop the promise with
  // `void`.
  async function save() {
    try {
      const isDone = await saveToGarage({
        text: content.text,
        attachments: content.garageAttachments,
        source_url: source.sourceUrl,
        source_group_name: source.authorName,
      });
      // Nothing was saved by this call, so there is neither news to tell nor a list to refresh.
      if (!isDone) return;
      void client.invalidateQueries({ queryKey: GARAGE_KEY });
      toast.success('Добавлено в Гараж');
    } catch (error) {
      if (!isCancel(error)) toast.error(extractErrorMessage(error));
    }
  }

  // A draft takes photo addresses and videos as separate lists, while the garage body above uses
  // the ready `garageAttachments`.
  const { text, photoUrls, videoAttachments } = content;
  return (
    <TakeActions
      address={source.sourceUrl}
      isInGarage={isInGarage}
      isSaving={isSaving}
      canTake={hasContent(content)}
      onToGarage={() => void save()}
      onToCreativity={() =>
        onToCreativity({ text, attachments: photoUrls, videoAttachments, ...source })
      }
    />
  );
}
