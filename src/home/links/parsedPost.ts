import { useMutation } from '@tanstack/react-query';
import { api } from '@/core/api/api';
import { validateReply } from '@/core/api/validateReply';
import type { CreativityDraft } from '@/navigation/CreativityDraft';
import { recordReader, texts } from '@/records/recordReader';

/** The post behind a link. */
export type ParsedPost = {
  text: string;
  /** URLs. */
  photos: string[];
  source_url: string;
  /** The channel or community, if it is known. */
  source_name: string;
};

const readParsedPost = recordReader<ParsedPost>(({ source_url }) => source_url, {
  text: '',
  photos: texts,
  source_url: '',
  source_name: '',
});

const parsePost = async (path: string, url: string) =>
  validateReply((await api.post(path, { url }, { _isRead: true })).data, readParsedPost);

export const useParseTelegram = () =>
  useMutation({
    mutationFn: (url: string) => parsePost('/parse/telegram', url),
    meta: { callerTellsError: true },
  });

export const useParseVk = () =>
  useMutation({
    mutationFn: (url: string) => parsePost('/parse/vk', url),
    meta: { callerTellsError: true },
  });

/** The text has no source line: the composer adds that itself. */
export const toComposerDraft = (post: ParsedPost): CreativityDraft => ({
  text: post.text,
  attachments: post.photos,
  sourceUrl: post.source_url,
  authorName: post.source_name,
});
