import { useEffect } from 'react';
import { askToDiscard, type DiscardTexts, useLeaveGuard } from './useLeaveGuard';

/** A persisted form or a record form. */
type Form = {
  /** Whether there are changes that aren't being saved. */
  hasUnsent: () => boolean;
  discard: () => void;
  /** Stores the draft now. */
  flush?: () => Promise<void>;
};

type Options = {
  /**
   * No question during a save: the draft stays on the device until the save has succeeded. A record form knows by
   * itself what is being saved.
   */
  isSaving?: boolean;
  /** The page can't be left while it saves. */
  waitsForSave?: boolean;
  /** A picked picture is still being read. */
  isUploading?: boolean;
  question?: DiscardTexts;
};

/** Asks before a form with unsaved changes is left, whichever way; returns the handler of its "Назад". */
export function useLeaveForm(
  { hasUnsent, discard, flush }: Form,
  onBack: (() => void) | undefined,
  { isSaving = false, waitsForSave = false, isUploading = false, question }: Options = {},
) {
  useEffect(() => {
    // The app may be killed before the reply.
    if (isSaving) void flush?.();
  }, [isSaving, flush]);

  return useLeaveGuard((agreed) => {
    if (isSaving) return waitsForSave;
    if (!isUploading && !hasUnsent()) return false;
    return askToDiscard(() => {
      discard();
      agreed();
    }, question);
  }, onBack);
}
