import { useEffect, useState } from 'react';
import { isDeepEqual } from '@/core/isDeepEqual';
import type { DraftText } from '@/post/textEditor/createDraftText';
import type { PostAttachment } from '@/records/posts/postFields';
import { analyzePost, type PostAnalysis } from '../model/analyzePost';

const DEBOUNCE_MS = 300;

export type AnalyzedPost = {
  text: DraftText;
  attachments: readonly PostAttachment[];
  sourceUrl: string | null;
  /** Of its timer, in local time: "15:00". */
  timeStr: string;
  timerEnabled: boolean;
};

/**
 * The analysis of a post that is being written; null before the first one. It begins when the typing pauses, so that a
 * key press never waits for it, and renders the caller only when its result changes.
 */
export function usePostAnalysis(post: AnalyzedPost): PostAnalysis | null {
  const { text, attachments, sourceUrl, timeStr, timerEnabled } = post;
  const [analysis, setAnalysis] = useState<PostAnalysis | null>(null);
  useEffect(() => {
    let timer: ReturnType<typeof setTimeout>;
    function analyze() {
      const next = analyzePost(text.read(), attachments, sourceUrl, timeStr, timerEnabled);
      setAnalysis((last) => (isDeepEqual(last, next) ? last : next));
    }
    function schedule() {
      clearTimeout(timer);
      timer = setTimeout(analyze, DEBOUNCE_MS);
    }
    schedule();
    const unsubscribe = text.subscribe(schedule);
    return () => {
      unsubscribe();
      clearTimeout(timer);
    };
  }, [text, attachments, sourceUrl, timeStr, timerEnabled]);
  return analysis;
}
