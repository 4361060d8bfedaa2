import { reportUsedLinks } from '@/composer/save/usedLinks';
import { isSameCommunity } from '@/core/community/communityIds';
import { quoteName } from '@/core/community/communityNames';
import { MAYBE_PUBLISHED_TEXT } from '@/core/errors/errorTexts';
import { tellError } from '@/core/errors/tellError';
import { assertAccountSession, captureAccountSession } from '@/core/session/accountSession';
import { toast } from '@/core/toast';
import { type DraftStore, readDrafts } from '@/drafts/draftStore';
import { personalDraftStore } from '@/garage/data/scopeDraftStore';
import { keepChosenTime } from '@/garage/data/writes/keepChosenTime';
import { findPublication, PUBLISH_CHECK_WINDOW_MS } from '@/garage/data/writes/publishPost';
import type { CreativityDraft } from '@/navigation/CreativityDraft';
import { fireShowOwnGarage } from '@/navigation/navigationEvents';
import type { Post, PostCreate } from '@/records/posts/posts';
import { showConfirm } from '@/ui/showConfirm';
import { homeName } from '../homeName';
import { type ComposerHost, createComposerOpener } from './createComposerOpener';
import { createSlots, type LinkListState } from './createSlots';
import {
  type Community,
  isFilled,
  isWaiting,
  type LinkSlot,
  type SlotWithCommunity,
} from './LinkSlot';
import { detectLinkType, extractLink, getLinkKey, type LinkType } from './linkType';
import { summarizeOutcomes, unknownLinksText } from './listTexts';
import { findAttempt, type LinkOutcome, sendLink, toOutcome } from './sendLink';

const RETRY_DELAY_MS = 3000;

/** What the list needs of the screen that shows it. */
export type LinkHost = ComposerHost & {
  /** The community shown above the links. */
  community: Community | null;
  isConnected: (community: Community) => boolean;
  createPost: (body: PostCreate) => Promise<Post>;
  /** Says what is missing before anything can be published, and leads there. */
  askForCommunity: () => void;
};

export type LinkList = ReturnType<typeof createLinkList>;

/** The links on the home screen, whose posts are sent to VK, to the garage or into the composer. */
export function createLinkList(draftStore: DraftStore) {
  let host: LinkHost;
  const slots = createSlots(draftStore, () => host?.community ?? null);
  const { store, find, update, change, fold } = slots;
  const composer = createComposerOpener(slots, () => host);
  let sending: AbortController | undefined;

  /** Only for a link that has a community. */
  async function send(id: string, publishNow: boolean) {
    const outcome = await sendLink({
      slot: find(id) as SlotWithCommunity,
      publishNow,
      createPost: host.createPost,
      storeAttempts: ([request, ...earlier]) => {
        change(id, { request, earlier });
        return slots.flush();
      },
      signal: sending?.signal,
    });
    applyOutcome(id, outcome);
    return outcome;
  }

  /** Repeats a request that was lost, as long as publishing waits for a connection: there is never a second post. */
  async function sendOnceConnected(id: string, publishNow: boolean) {
    const session = captureAccountSession();
    const end = Date.now() + PUBLISH_CHECK_WINDOW_MS;
    const state = find(id)?.state;
    let outcome = await send(id, publishNow);
    while (!outcome.isSent && outcome.isLost && Date.now() < end && !sending?.signal.aborted) {
      // The app goes on by itself, so the link stays locked and shows no problem.
      change(id, { state, problem: undefined });
      await new Promise((resolve) => setTimeout(resolve, RETRY_DELAY_MS));
      assertAccountSession(session);
      outcome = await send(id, publishNow);
    }
    return outcome;
  }

  function applyOutcome(id: string, outcome: LinkOutcome) {
    if (!outcome.isSent) return change(id, { state: undefined, problem: outcome.problem });
    fold(id);
    if (outcome.groupCount === 0) fireShowOwnGarage();
  }

  async function publish(id: string, publishNow: boolean) {
    const slot = find(id);
    const isBusy = () => find(id)?.state || store.getState().sendingAll > 0;
    if (!slot || isBusy()) return;
    if (!slot.community) return host.askForCommunity();
    if (!(await confirmMoving([slot])) || !(await confirmSendingOriginal([slot])) || isBusy())
      return;
    const community = find(id)?.community;
    if (!community) return;
    change(id, { state: 'sending', problem: undefined });
    const isCompleted = await runOrTellError(async () => {
      const outcome = await sendOnceConnected(id, publishNow);
      const isShown = isSameCommunity(host.community?.group_id, community.group_id);
      tellOutcome(outcome, isShown ? '' : `: ${community.display_name}`);
    });
    if (!isCompleted) change(id, { state: undefined });
  }

  /** Links whose community was disconnected go to the active one, if the user agrees. */
  async function confirmMoving(waiting: readonly LinkSlot[]): Promise<boolean> {
    const { community } = host;
    const lost = waiting.filter((slot) => slot.community && !host.isConnected(slot.community));
    const [first] = lost;
    if (!first?.community) return true;
    if (!community) {
      host.askForCommunity();
      return false;
    }
    const isAgreed = await showConfirm({
      title: `${quoteName(homeName(first.community))} больше не подключено`,
      message: `Разместить в ${quoteName(homeName(community))}?`,
      yes: 'Разместить',
    });
    if (isAgreed) for (const { id } of lost) change(id, { community });
    return isAgreed;
  }

  return {
    store,
    change,
    write: slots.write,
    remove: slots.remove,
    flush: slots.flush,
    setIncludeSource: slots.setIncludeSource,

    setHost(next: LinkHost) {
      host = next;
      const isNewsForLinks = store
        .getState()
        .slots.some((slot) => isFilled(slot) && !slot.community);
      if (next.community && isNewsForLinks) update((all) => all);
    },

    /**
     * The user has chosen another community above the links: those that still wait come along. With `from` only the
     * links of that community do.
     */
    moveTo(community: Community, from?: string) {
      if (store.getState().sendingAll > 0) return;
      const isMoved = (slot: LinkSlot) =>
        isFilled(slot) && !slot.state && (!from || isSameCommunity(slot.community?.group_id, from));
      update((all) => all.map((slot) => (isMoved(slot) ? { ...slot, community } : slot)));
    },

    /** Restores the links of the last run, and finds out the outcome of attempts that had no reply. */
    async restore() {
      const restored = await slots.restore();
      if (restored.some(({ isInComposer }) => isInComposer)) {
        void reportUsedLinks(personalDraftStore());
      }
      await Promise.all(
        restored.map(async (slot) => {
          const attempt = findAttempt(slot);
          if (!attempt) return;
          change(slot.id, { state: 'checking' });
          const post = await findPublication(attempt.id)
            .then((found) => found && keepChosenTime(found, slot.scheduledAt))
            .catch(() => null);
          if (!find(slot.id)) return;
          if (!post) return change(slot.id, { state: undefined });
          const outcome = toOutcome(post, slot, true);
          applyOutcome(slot.id, outcome);
          tellOutcome(outcome, '', extractLink(slot.text));
        }),
      );
    },

    /** Removes a link: the composer has published or saved the post that was opened from it. */
    removeUsed(link: string) {
      const used = store
        .getState()
        .slots.find(
          ({ text, state, isInComposer }) =>
            isInComposer && !state && getLinkKey(text) === getLinkKey(link),
        );
      if (used) fold(used.id);
    },

    sendVk: (id: string) => publish(id, true),
    sendGarage: (id: string) => publish(id, false),

    async toCreativity(id: string) {
      const slot = find(id);
      const { openingId, sendingAll } = store.getState();
      // A second post would replace the text begun from the first.
      if (!slot || openingId || sendingAll > 0) return;
      await runOrTellError(() => composer.open(slot));
    },

    /** Ends `sendAll`. */
    stopSending: () => sending?.abort(),
    getSendingSignal: () => sending?.signal,

    async sendAll() {
      const { slots: all } = store.getState();
      const filled = all.filter(isWaiting);
      const ofType = (type: LinkType) => filled.filter(({ text }) => detectLinkType(text) === type);
      if (!canSendAll(store.getState())) return;
      if (ofType('unknown').length > 0) {
        return toast.error(unknownLinksText(ofType('unknown'), all));
      }
      if (ofType('vk').some(({ community }) => !community)) return host.askForCommunity();
      const isAgreed =
        (await confirmMoving(ofType('vk'))) && (await confirmSendingOriginal(ofType('vk')));
      if (!isAgreed || !canSendAll(store.getState())) return;

      store.setState({ sendingAll: filled.length });
      sending = new AbortController();
      update((waiting) => waiting.map((slot) => ({ ...slot, problem: undefined })));
      const outcomes = new Map<LinkSlot, LinkOutcome>();
      const isCompleted = await runOrTellError(async () => {
        await composer.openFirst(ofType('telegram'));
        for (const slot of ofType('vk')) {
          if (!find(slot.id)?.community) continue;
          const outcome = await sendOnceConnected(slot.id, true);
          outcomes.set(slot, outcome);
          store.setState({ sendingAll: Math.max(1, filled.length - outcomes.size) });
          // The service can't be reached: each further link would wait just as long.
          if (!outcome.isSent && outcome.isUnknown) break;
        }
      });
      update((left) => left.filter(isFilled));
      store.setState({ sendingAll: 0 });
      sending = undefined;
      const summary = isCompleted && summarizeOutcomes(outcomes, store.getState().slots);
      if (summary) toast[summary.kind](summary.text, undefined, summary.durationMs);
    },
  };
}

export const canSendAll = ({ slots, sendingAll, openingId }: LinkListState) =>
  slots.some(isWaiting) &&
  sendingAll === 0 &&
  !openingId &&
  !slots.some(({ state }) => state === 'sending' || state === 'checking');

/**
 * Asks before a link is sent whose post may be published already, or is being edited in the composer: there would
 * be two posts.
 */
async function confirmSendingOriginal(slots: readonly LinkSlot[]): Promise<boolean> {
  const mayBePublished = slots.some(({ problem }) => problem?.includes(MAYBE_PUBLISHED_TEXT));
  if (mayBePublished && !(await showConfirm(SEND_AGAIN))) return false;
  const opened = slots
    .filter(({ isInComposer }) => isInComposer)
    .map(({ text }) => getLinkKey(text));
  if (opened.length === 0) return true;
  const drafts = (await readDrafts(personalDraftStore())) as Partial<CreativityDraft>[];
  if (!drafts.some(({ link }) => link && opened.includes(getLinkKey(link)))) {
    return true;
  }
  const which = slots.length > 1 ? 'Пост по одной из ссылок' : 'Этот пост';
  return showConfirm({
    title: 'Разместить как в источнике?',
    message: `${which} уже открыт в «Креативе». Отсюда он выйдет без ваших правок, а черновик останется.`,
    yes: 'Разместить',
  });
}

/**
 * `where` names the community if another one is shown by now, `earlier` a link that was sent before the app's start,
 * perhaps weeks ago.
 */
function tellOutcome(outcome: LinkOutcome, where = '', earlier?: string) {
  const problem = outcome.isSent ? outcome.errors : outcome.problem;
  if (problem) toast.error(earlier ? `${earlier}: ${problem}` : problem);
  else if (outcome.isSent) {
    const told = outcome.message + where;
    toast.success(earlier ? `Ссылка ${earlier} дошла ещё в прошлый раз. ${told}` : told);
  }
}

/** False if the task failed. The error is shown, unless the user has signed out. */
async function runOrTellError(task: () => Promise<unknown>): Promise<boolean> {
  try {
    await task();
    return true;
  } catch (error) {
    tellError(error);
    return false;
  }
}

const SEND_AGAIN = {
  title: 'Разместить ещё раз?',
  message: `${MAYBE_PUBLISHED_TEXT}.`,
  yes: 'Разместить',
};
