import { isSameValue } from '@/garage/data/writes/garagePatch';
import type { GarageUpdate } from '@/records/posts/garage';
import type { OpenDraft } from '../draft/ComposerState';
import type { OpenRequest } from '../recovery/draftBackups';
import { buildPostPayload } from './buildPostPayload';
import { isSameText } from './isSameText';
import { updateOfPayload } from './saveRules';

export type DraftReader = ReturnType<typeof draftReader>;

/** The open draft as the service is to get it. */
export function draftReader({ store, text, host, target }: OpenDraft) {
  function payloadOf(immediate: boolean, delaySeconds: number) {
    const { draft, targetGroup } = store.getState();
    return buildPostPayload({
      ...draft,
      ...draft.editorOptions,
      text: text.read(),
      targetId: target()?.group_id ?? targetGroup ?? '',
      immediate,
      delaySeconds,
      sourceTemplate: draft.sourceText,
      sourceGroupName: draft.authorName,
    });
  }

  /** The time that the user may set here. */
  function timer() {
    const { timerEnabled, dateStr, timeStr } = store.getState().draft;
    return { timerEnabled: timerEnabled && host().canPublish, dateStr, timeStr };
  }

  /** In the fields of the post that a save makes of it. */
  const asUpdate = () => updateOfPayload(payloadOf(false, 0), timer());

  /** What has been written since the post was sent. */
  function changesSince({ sent }: OpenRequest): GarageUpdate {
    const { scheduled_at, ...now } = asUpdate();
    // Whether the user may set a time can be known later than his draft.
    const all = host().canPublish ? { ...now, scheduled_at } : now;
    const changed = Object.entries(all).filter(
      ([key, value]) => !isSameValue(value, sent[key as keyof GarageUpdate]),
    );
    return Object.fromEntries(changed);
  }

  /** Somebody has put another text in the place of the one that was sent. */
  const isAnother = ({ sent }: OpenRequest) => !isSameText(sent.text, text.read());

  return { payloadOf, timer, asUpdate, changesSince, isAnother };
}
