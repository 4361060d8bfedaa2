import type { MessageDraft, MessageDrafts } from './createMessageDrafts';
import {
  createMessageSender,
  type MessageTransport,
  type SenderOptions,
} from './createMessageSender';

// Longer than between two letters.
const PAUSE_MS = 500;

/**
 * Sends what was typed into a field. The text leaves the field at once, so that the next one can be typed, and comes
 * back if it isn't sent. Meanwhile it is a draft of its own, the outgoing one. What is returned has the functions of
 * `drafts` too.
 */
export function createTextSender<Target extends object>(
  drafts: MessageDrafts<Target>,
  options: SenderOptions<Target>,
) {
  const sender = createMessageSender(drafts, options);
  const toOutgoing = (field: string) => `${field} outgoing`;
  function replace(key: string, draft: Partial<MessageDraft<Target>>) {
    drafts.drop(key);
    drafts.change(key, draft);
  }
  const haveSameTarget = (one?: Target, other?: Target) =>
    one && other ? options.isSameTarget(one, other) : one === other;

  /** Puts an unsent text before what was typed since. While somebody else is written to, it waits. */
  function bringBack(field: string) {
    const { text, ...unsent } = drafts.read(toOutgoing(field));
    const typed = drafts.read(field);
    if (!text || unsent.isSending) return;
    const isTaken = typed.text.trim() !== '' || typed.begunAt !== undefined;
    if (isTaken && !haveSameTarget(typed.target, unsent.target)) return;
    const lines = [text, typed.text].filter(Boolean);
    drafts.change(field, { target: undefined, ...unsent, text: lines.join('\n') });
    drafts.drop(toOutgoing(field));
  }

  /** Android ignores a text that comes while a letter is typed: with the next one it would be gone. */
  async function bringBackInPause(field: string) {
    let before = '';
    while (drafts.read(toOutgoing(field)).text && drafts.read(field).text !== before) {
      before = drafts.read(field).text;
      await new Promise((resolve) => setTimeout(resolve, PAUSE_MS));
    }
    bringBack(field);
  }

  return {
    ...drafts,
    bringBack,

    useIsSending: (field: string) => drafts.useDraft(toOutgoing(field)).isSending === true,

    /** The unsent text that waits until the field is free. */
    useWaiting(field: string): string {
      const { text, isSending } = drafts.useDraft(toOutgoing(field));
      return isSending ? '' : text;
    },

    /** `usual` is the target of a text that names none. Resolves with why it wasn't sent. */
    async send(field: string, transport: MessageTransport<Target>, usual?: Target) {
      const outgoing = toOutgoing(field);
      if (drafts.read(outgoing).isSending) return undefined;
      // What the last run of the app was sending may still be there.
      bringBack(field);
      // A text that waits for somebody else is still there: it changes places with the one that goes out.
      const waiting = drafts.read(outgoing);
      const { text, target, ...attempts } = drafts.read(field);
      replace(outgoing, { ...attempts, target, text: text.trim(), problem: undefined });
      // Whoever types on writes to the same person.
      replace(field, waiting.text ? waiting : { target });
      const next = drafts.read(field);

      await sender.send(outgoing, transport, usual);
      const { problem } = drafts.read(outgoing);
      await bringBackInPause(field);
      const isUntouched = drafts.read(field) === next && !next.text;
      if (isUntouched) drafts.drop(field);
      return problem;
    },

    /** Brings back what the last run of the app was sending, unless it has arrived after all. */
    async checkUnconfirmed(field: string, transport: MessageTransport<Target>) {
      await drafts.open();
      await sender.checkUnconfirmed(toOutgoing(field), transport);
      await bringBackInPause(field);
      await sender.checkUnconfirmed(field, transport);
    },

    /** Empties the field, and returns its text together with one that is still on its way. */
    take(field: string): string {
      const keys = [toOutgoing(field), field];
      const texts = keys.map((key) => drafts.read(key).text.trim());
      for (const key of keys) drafts.drop(key);
      return texts.filter(Boolean).join('\n');
    },
  };
}
