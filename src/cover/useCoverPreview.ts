import { useEffect, useRef, useState } from 'react';
import { api } from '@/core/api/api';
import { validateReply } from '@/core/api/validateReply';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import { isObject } from '@/records/recordReader';
import { type CoverDesign, hasContent } from './coverDesign';

const PAUSE_MS = 600;

type Preview = { image?: string; isLoading?: boolean; error?: string };

const readImage = (data: unknown) =>
  isObject(data) && typeof data.image_b64 === 'string' && data.image_b64
    ? `data:image/jpeg;base64,${data.image_b64}`
    : undefined;

/** The cover as the service draws it, updated when the user pauses. */
export function useCoverPreview(group_id: string, design: CoverDesign) {
  const [preview, setPreview] = useState<Preview>({});
  const [attempt, setAttempt] = useState(0);
  const latestRequest = useRef(0);

  // biome-ignore lint/correctness/useExhaustiveDependencies: a new attempt sends the same design again.
  useEffect(() => {
    if (!hasContent(design)) {
      // A reply on its way would show the old design again.
      latestRequest.current++;
      setPreview({});
      return;
    }
    const timer = setTimeout(() => {
      const request = ++latestRequest.current;
      const update = (change: Preview) => {
        if (request === latestRequest.current) setPreview(({ image }) => ({ image, ...change }));
      };
      update({ isLoading: true });
      api
        .post('/vk/cover/preview', { group_id, ...design })
        .then(({ data }) => update({ image: validateReply(data, readImage) }))
        .catch((error) => update({ error: extractErrorMessage(error) }));
    }, PAUSE_MS);
    return () => clearTimeout(timer);
  }, [group_id, design, attempt]);

  return { ...preview, retry: () => setAttempt(attempt + 1) };
}
