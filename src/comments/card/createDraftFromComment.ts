/*
 * Tells which parts of a comment can go into a new post and builds the draft from the chosen part.
 * Both sides apply the same condition to videos, a `vk_ref`, so a video counts as usable exactly
 * when the draft can attach it.
 */
import type { CreativityDraft } from '@/navigation/CreativityDraft';
import { tellLeftOut } from '@/post/tellLeftOut';
import { getAuthorUrl } from '@/vk/authors';
import type { ShownComment } from './ShownComment';

export type CommentPart = 'text' | 'photos' | 'videos' | 'all';

/** Which parts the comment has. `all` needs at least two of them. */
export function findUsableParts({
  text,
  photos,
  videos,
}: ShownComment): Record<CommentPart, boolean> {
  // The order matters, as the result reads these by index. Text and one photo make two, so `all`
  // is usable; other kinds don't count.
  const parts = [
    text.trim() !== '',
    photos.length > 0,
    videos.some(({ vk_ref }) => vk_ref),
  ] as const;
  return {
    text: parts[0],
    photos: parts[1],
    videos: parts[2],
    all: parts.filter(Boolean).length > 1,
  };
}

export function createDraftFromComment(
  { text, photos, videos, otherKinds, author }: ShownComment,
  chosen: CommentPart,
): CreativityDraft {
  const includes = (part: CommentPart) => chosen === part || chosen === 'all';
  const videoAttachments = videos.flatMap(({ title, vk_ref }) => (vk_ref ? { title, vk_ref } : []));
  // With "all", a video without a reference and a document give ['video', 'doc'].
  const leftOut = [
    ...(includes('videos') ? videos.filter(({ vk_ref }) => !vk_ref).map(() => 'video') : []),
    ...(chosen === 'all' ? otherKinds : []),
  ];
  return {
    text: includes('text') ? text : '',
    attachments: includes('photos') ? photos.flatMap(({ full }) => full ?? []) : [],
    ...(includes('videos') && videoAttachments.length > 0 && { videoAttachments }),
    sourceUrl: getAuthorUrl(author.id),
    authorName: author.name,
    // Runs only when the receiver of the draft calls it, so building a draft shows no message.
    onAccepted: () =>
      tellLeftOut(
        text,
        leftOut.map((type) => ({ type })),
      ),
  };
}
