/*
 * Turns one wall post into the two import choices under it. The post is split into its parts once
 * per render, and both buttons draw on that result: the garage gets its own list of attachments, a
 * draft gets photo addresses and videos apart. What can't come along is handed on with either
 * choice, so that the user can be told.
 */
import type { CreativityDraft } from '@/navigation/CreativityDraft';
import { describeLeftOut } from '@/post/attachmentKinds';
import type { WallPost } from '@/records/vk/vk';
import type { Authors } from '@/vk/authors';
import { ImportActions } from '../ImportActions';
import { useImportTarget, useImportToGarage } from '../useImportToGarage';
import { extractPostContent, getPostSource, hasContent } from './extractPostContent';

type Props = {
  post: WallPost;
  authors: Authors;
  onToCreativity: (draft: CreativityDraft, leftOut: readonly { type: string }[]) => void;
};

/** The import buttons of a post on a VK wall. */
export function VkEntityPostActions({ post, authors, onToCreativity }: Props) {
  // Called without a parser, both hooks work for the active community, and the post is saved by
  // the direct path.
  const toGarage = useImportToGarage();
  const groupId = useImportTarget();
  const content = extractPostContent(post);
  const source = getPostSource(post, authors);
  const { text, garageAttachments, photoUrls, videoAttachments, leftOut } = content;
  return (
    <ImportActions
      postUrl={source.sourceUrl}
      groupId={groupId}
      canImport={hasContent(content)}
      onToGarage={() =>
        void toGarage(
          {
            text,
            attachments: garageAttachments,
            source_url: source.sourceUrl,
            source_group_name: source.authorName,
          },
          describeLeftOut(leftOut.garage),
        )
      }
      onToCreativity={() =>
        onToCreativity({ text, attachments: photoUrls, videoAttachments, ...source }, leftOut.draft)
      }
    />
  );
}
