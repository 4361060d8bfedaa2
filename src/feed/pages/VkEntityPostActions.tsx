/*
 * Splits a wall post into its content and its source once, then builds two payloads from them: a
 * request for the garage and a draft for the composer.
 */
import type { CreativityDraft } from '@/navigation/CreativityDraft';
import type { WallPost } from '@/records/vk/vk';
import type { Authors } from '@/vk/authors';
import { ImportActions } from '../ImportActions';
import { useToGarage } from '../useToGarage';
import { extractPostContent, hasContent, sourceOf } from './extractPostContent';

type Props = {
  post: WallPost;
  authors: Authors;
  onToCreativity: (draft: CreativityDraft) => void;
};

/** What can be done with a post found on somebody's wall. */
export function VkEntityPostActions({ post, authors, onToCreativity }: Props) {
  const toGarage = useToGarage();
  const content = extractPostContent(post);
  const source = sourceOf(post, authors);
  // The two targets take media in different forms: the garage gets one list, `garageAttachments`,
  // while the draft gets photo URLs and videos apart. The source is renamed to snake case for the
  // garage but spread unchanged into the draft.
  const { text, garageAttachments, photoUrls, videoAttachments } = content;
  return (
    <ImportActions
      address={source.sourceUrl}
      canTake={hasContent(content)}
      onToGarage={() =>
        void toGarage({
          text,
          attachments: garageAttachments,
          source_url: source.sourceUrl,
          source_group_name: source.authorName,
        })
      }
      onToCreativity={() =>
        onToCreativity({ text, attachments: photoUrls, videoAttachments, ...source })
      }
    />
  );
}
