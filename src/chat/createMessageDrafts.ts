import { create } from 'zustand';
import { subscribeAccountSession } from '@/core/session/accountSession';
import { createThrottledSave } from '@/core/session/throttledSaves';
import { useAuth } from '@/core/session/useAuth';
import type { DraftKind } from '@/drafts/draftKinds';
import { accountDraftStore } from '@/drafts/draftStore';
import { deleteDeviceItem, getDeviceItem, setDeviceItem } from '@/platform/store/deviceStore';

/** A message that was sent; its `guid` tells a repeat from a second message. */
export type SentMessage<Target> = Target & {
  message: string;
  guid: string;
  /** Ids of messages like it that were there before it was sent: see `MessageTransport`. */
  known?: readonly number[];
};

/** What is being written in one chat. */
export type MessageDraft<Target> = {
  text: string;
  /** Settled when the message is begun, whatever is chosen elsewhere later. */
  target?: Target;
  /** When its target was chosen: the field takes the keyboard then. */
  begunAt?: number;
  isSending?: boolean;
  /** Sent, and nobody knows whether they have arrived. */
  unconfirmed?: SentMessage<Target>[];
  /** Why the last attempt to send it failed. */
  problem?: string;
};

/**
 * The half-written messages of one kind, by chat. They outlive the screen, and the app: the device keeps
 * them for the person who writes until they are sent or dropped.
 */
export function createMessageDrafts<Target extends object = object>(kind: DraftKind) {
  type Draft = MessageDraft<Target>;
  type Drafts = Record<string, Draft | undefined>;
  const NONE: Draft = { text: '' };
  const useDrafts = create<Drafts>(() => ({}));

  let key: string | undefined;
  let written: string | null = null;
  let opening: Promise<void> | undefined;

  const { flush, saveSoon } = createThrottledSave(async () => {
    const left = toKeep(useDrafts.getState());
    if (!key || left === written) return;
    written = left;
    await (left === null ? deleteDeviceItem(key) : setDeviceItem(key, left));
  });
  subscribeAccountSession(() => {
    [key, written, opening] = [undefined, null, undefined];
    useDrafts.setState({}, true);
  });
  useDrafts.subscribe(saveSoon);

  async function restore() {
    const place = accountDraftStore(kind);
    const text = await getDeviceItem(place.key).catch(() => null);
    if (!place.isCurrent()) return;
    // Only what has been read may be written over.
    key = place.key;
    // What was begun meanwhile is newer.
    useDrafts.setState((begun) => ({ ...(fromText(text) as Drafts), ...begun }));
  }

  const read = (chat: string): Draft => useDrafts.getState()[chat] ?? NONE;

  return {
    useDraft: (chat: string): Draft => useDrafts((all) => all[chat] ?? NONE),
    read,
    change: (chat: string, change: Partial<Draft>) =>
      useDrafts.setState({ [chat]: { ...read(chat), ...change } }),
    drop: (chat: string) => useDrafts.setState({ [chat]: undefined }),
    /** Brings the device up to date now. */
    flush,
    /** Resolves when what an earlier run of the app has left is there again. */
    async open(): Promise<void> {
      // What is written before the sign-in is nobody's, and would never be found again.
      if (useAuth.getState().isAuthenticated) opening ??= restore();
      await opening;
    },
  };
}

export type MessageDrafts<Target extends object> = ReturnType<typeof createMessageDrafts<Target>>;

function toKeep(drafts: Record<string, MessageDraft<object> | undefined>): string | null {
  const left = Object.entries(drafts).flatMap(([chat, draft]) => {
    if (!draft?.text.trim()) return [];
    const { isSending: _, begunAt: __, ...kept } = draft;
    return [[chat, kept]];
  });
  return left.length > 0 ? JSON.stringify(Object.fromEntries(left)) : null;
}

/** A damaged copy, or one in another form, must not stand in the way of new messages. */
function fromText(text: string | null): Record<string, unknown> {
  try {
    const drafts = Object.entries<{ text?: unknown } | null>(JSON.parse(text ?? '{}'));
    return Object.fromEntries(drafts.filter(([, draft]) => typeof draft?.text === 'string'));
  } catch {
    return {};
  }
}
