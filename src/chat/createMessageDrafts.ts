import { create } from 'zustand';
import { subscribeAccountSession } from '@/core/session/accountSession';
import { createAutosaveTimer } from '@/core/session/autosaveTimer';
import { useAuth } from '@/core/session/useAuth';
import type { DraftKind } from '@/drafts/draftKinds';
import { accountDraftStore } from '@/drafts/draftStore';
import { deleteDeviceItem, getDeviceItem, setDeviceItem } from '@/platform/store/deviceStore';

/** A message that was sent. A retry has the same `guid`, so that the chat doesn't get it twice. */
export type SentMessage<Target> = Target & {
  message: string;
  guid: string;
  /** Ids of messages with the same text that were there before it was sent: see `MessageTransport`. */
  known?: readonly (number | string)[];
};

/** The draft of one chat: its text, and the messages that were sent without a reply. */
export type MessageDraft<Target> = {
  text: string;
  /** The community that writes it, for the question before a sign-out: by then it may be disconnected. */
  groupName?: string;
  /** Fixed when the message is begun, even if the user then chooses something else. */
  target?: Target;
  /** When its target was chosen, in milliseconds: the field is focused then. */
  begunAt?: number;
  isSending?: boolean;
  /** Sent without a reply: they may have arrived. */
  unconfirmed?: SentMessage<Target>[];
  /** Sent and refused: a retry has the same `guid`. */
  refused?: SentMessage<Target>[];
  /** Why the last attempt to send it failed. */
  problem?: string;
};

/** The message drafts of one kind, by chat. The device stores them until they are sent or deleted. */
export function createMessageDrafts<Target extends object = object>(kind: DraftKind) {
  type Draft = MessageDraft<Target>;
  type Drafts = Record<string, Draft | undefined>;
  const NONE: Draft = { text: '' };
  const useDrafts = create<Drafts>(() => ({}));

  let key: string | undefined;
  /** What the device holds, or will once it is written; undefined after a failure. */
  let written: string | null | undefined = null;
  let opening: Promise<void> | undefined;

  const { flush, saveSoon } = createAutosaveTimer(async () => {
    const text = serialize(useDrafts.getState());
    if (!key || text === written) return;
    written = text;
    await (text === null ? deleteDeviceItem(key) : setDeviceItem(key, text)).catch((error) => {
      written = undefined;
      throw error;
    });
  });
  subscribeAccountSession(() => {
    [key, written, opening] = [undefined, null, undefined];
    useDrafts.setState({}, true);
  });
  useDrafts.subscribe(saveSoon);

  async function restore() {
    const store = accountDraftStore(kind);
    const text = await getDeviceItem(store.key).catch(() => null);
    if (!store.isCurrent()) return;
    // Set only now: an earlier save would have overwritten the stored drafts.
    [key, written] = [store.key, text];
    // A draft begun while the stored ones were read is newer.
    useDrafts.setState((begun) => ({ ...(parse(text) as Drafts), ...begun }));
  }

  const read = (chat: string): Draft => useDrafts.getState()[chat] ?? NONE;

  return {
    useDraft: (chat: string): Draft => useDrafts((all) => all[chat] ?? NONE),
    read,
    change(chat: string, change: Partial<Draft>) {
      const draft = { ...read(chat), ...change };
      // What went wrong with a message concerns nobody once its text is deleted.
      const failure = draft.text.trim() ? {} : { problem: undefined, refused: undefined };
      useDrafts.setState({ [chat]: { ...draft, ...failure } });
    },
    drop: (chat: string) => useDrafts.setState({ [chat]: undefined }),
    /** Gives drafts to other chats; what is being sent stays where its reply will look for it. */
    move: (toChat: (chat: string) => string) =>
      useDrafts.setState(
        (all) =>
          Object.fromEntries(
            Object.entries(all).map(([chat, draft]) => [
              draft?.isSending ? chat : toChat(chat),
              draft,
            ]),
          ),
        true,
      ),
    /** Stores the drafts now. */
    flush,
    /** Resolves once the drafts of the last run are restored. */
    async open(): Promise<void> {
      // A draft stored before the sign-in would belong to no account and never be found again.
      if (useAuth.getState().isAuthenticated) opening ??= restore();
      await opening;
    },
  };
}

export type MessageDrafts<Target extends object> = ReturnType<typeof createMessageDrafts<Target>>;

function serialize(drafts: Record<string, MessageDraft<object> | undefined>): string | null {
  const left = Object.entries(drafts).flatMap(([chat, draft]) => {
    if (!draft?.text.trim()) return [];
    const { isSending: _, begunAt: __, ...kept } = draft;
    return [[chat, kept]];
  });
  return left.length > 0 ? JSON.stringify(Object.fromEntries(left)) : null;
}

/** Damaged data, or that of another version, must not stand in the way of new messages. */
function parse(text: string | null): Record<string, unknown> {
  try {
    const drafts = Object.entries<{ text?: unknown } | null>(JSON.parse(text ?? '{}'));
    return Object.fromEntries(drafts.filter(([, draft]) => typeof draft?.text === 'string'));
  } catch {
    return {};
  }
}
