import { useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import type { StoryPreviewRequest, StoryPreviewResponse } from '@/records/posts/story';
import { useDebouncedValue } from '@/ui/useDebouncedValue';

export type StoryPreviewApi = {
  storyPreview(body: StoryPreviewRequest): Promise<StoryPreviewResponse>;
};

const PAUSE_MS = 400;

/** The story as the service draws it. Until the next picture is there the last one stays. */
export function useStoryPreview(
  api: StoryPreviewApi,
  scopeKey: string,
  request: StoryPreviewRequest | null,
) {
  const asked = JSON.stringify(request);
  const settled = useDebouncedValue(asked, PAUSE_MS);
  const { data, error, isFetching } = useQuery({
    queryKey: ['story-preview', scopeKey, settled],
    queryFn: () => api.storyPreview(JSON.parse(settled)),
    enabled: request !== null && settled !== 'null',
    retry: false,
    // A picture is large, and quickly made again.
    gcTime: 60_000,
    meta: { silent: true },
  });
  const [shown, setShown] = useState(data);
  if (data && data !== shown) setShown(data);
  return {
    imageBase64: shown?.image_base64 ?? null,
    loading: request !== null && (isFetching || settled !== asked),
    error: request && settled === asked ? error : null,
    hasArrived: data !== undefined,
  };
}
