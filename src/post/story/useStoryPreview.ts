import { useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import type { StoryPreviewRequest, StoryPreviewResponse } from '@/records/posts/story';
import { useDebouncedValue } from '@/ui/useDebouncedValue';

export type StoryPreviewApi = {
  /** Names the garage in query keys. */
  scopeKey: string;
  storyPreview(body: StoryPreviewRequest): Promise<StoryPreviewResponse>;
};

const DEBOUNCE_MS = 400;

/** The picture of the story, rendered by the service. The last one stays until the next has loaded. */
export function useStoryPreview(api: StoryPreviewApi, request: StoryPreviewRequest | null) {
  const requested = JSON.stringify(request);
  const debounced = useDebouncedValue(requested, DEBOUNCE_MS);
  const { data, error, isFetching } = useQuery({
    queryKey: ['story-preview', api.scopeKey, debounced],
    queryFn: () => api.storyPreview(JSON.parse(debounced)),
    enabled: request !== null && debounced !== 'null',
    retry: false,
    // Pictures are large, and quick to render again.
    gcTime: 60_000,
    meta: { silent: true },
  });
  const [shown, setShown] = useState(data);
  if (data && data !== shown) setShown(data);
  return {
    imageBase64: shown?.image_base64 ?? null,
    loading: request !== null && (isFetching || debounced !== requested),
    error: request && debounced === requested ? error : null,
    isLoaded: data !== undefined,
  };
}
