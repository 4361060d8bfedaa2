import { isCancel } from 'axios';
import { createStore } from 'zustand';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import { tellError } from '@/core/errors/tellError';
import { toast } from '@/core/toast';
import { createAutosave } from '@/drafts/createAutosave';
import type { DraftStore } from '@/drafts/draftStore';
import { findPublication } from '@/garage/data/writes/publishPost';
import type { CreativityDraft } from '@/navigation/CreativityDraft';
import type { Post, PostCreate } from '@/records/posts/posts';
import { keptLinks, loadKeptLinks } from './keptLinks';
import { type Community, isFilled, isWaiting, type LinkSlot, makeSlot } from './LinkSlot';
import { detectLinkType, type LinkType, linkIn, listIn, postOf } from './linkType';
import { summaryOf, unknownLinksText } from './listTexts';
import { maySendAsItIs } from './maySendAsItIs';
import { draftOfParsedPost, type ParsedPost } from './parsedPost';
import { type LinkOutcome, outcomeOf, sendLink } from './sendLink';

/** How long the card of a sent link takes to fold up. */
export const FOLD_MS = 300;

/** What the list needs of the screen that shows it. */
export type LinkHost = {
  /** The community shown above the links. */
  community: Community | null;
  createPost: (body: PostCreate) => Promise<Post>;
  parse: Record<'vk' | 'telegram', (link: string) => Promise<ParsedPost>>;
  /** Says what is missing before anything can be published, and leads there. */
  askForCommunity: () => void;
  /** The user is at this screen. */
  isInFront: boolean;
  openComposer: (draft: CreativityDraft) => void;
};

export type LinkListState = {
  /** Never empty, and with room for one more link at its end. */
  slots: LinkSlot[];
  /** How many links are being sent together. */
  sendingAll: number;
  /** The slot whose post is being read for the composer. */
  openingId: string | null;
};

export type LinkList = ReturnType<typeof createLinkList>;

/** The links that stand on the first screen until their posts are out. */
export function createLinkList(place: DraftStore) {
  let host: LinkHost;
  let includeSource = false;
  const store = createStore<LinkListState>(() => ({
    slots: [makeSlot(includeSource)],
    sendingAll: 0,
    openingId: null,
  }));
  const keeper = createAutosave(place, () => keptLinks(store.getState().slots));
  store.subscribe(keeper.saveSoon);

  const find = (id: string) => store.getState().slots.find((slot) => slot.id === id);

  function update(next: (slots: LinkSlot[]) => LinkSlot[]) {
    const slots = next(store.getState().slots);
    const last = slots.at(-1);
    const isFull = !last || detectLinkType(last.text) !== 'unknown';
    store.setState({ slots: isFull ? [...slots, makeSlot(includeSource)] : slots });
  }

  const changeAll = (changes: Partial<LinkSlot>) =>
    update((slots) => slots.map((slot) => ({ ...slot, ...changes })));

  const change = (id: string, changes: Partial<LinkSlot>) =>
    update((slots) => slots.map((slot) => (slot.id === id ? { ...slot, ...changes } : slot)));

  /** What is typed or pasted into a slot. Of many links pasted at once each gets a slot of its own. */
  function write(id: string, text: string) {
    const before = find(id)?.text ?? '';
    // A link that is still being typed would be cut off at its first digit.
    const isPasted = text.length > before.length + 1;
    const [first, ...more] = isPasted ? listIn(text) : [];
    change(id, { text: first ?? text, problem: undefined, isInComposer: undefined });
    const there = store
      .getState()
      .slots.filter(isWaiting)
      .map((slot) => postOf(slot.text));
    const added = more
      .filter((link) => !there.includes(postOf(link)))
      .map((link) => makeSlot(includeSource, link));
    if (added.length === 0) return;
    update((slots) => slots.flatMap((slot) => (slot.id === id ? [slot, ...added] : slot)));
  }

  /** The card folds up. Its end is not left to an animation, which may never come to one. */
  function fold(id: string) {
    change(id, { state: 'sent' });
    void keeper.flush();
    setTimeout(() => update((slots) => slots.filter((slot) => slot.id !== id)), FOLD_MS);
  }

  async function send(id: string, target: Community, publishNow: boolean) {
    const outcome = await sendLink({
      slot: find(id) as LinkSlot,
      target,
      publishNow,
      createPost: host.createPost,
      hold: (request) => {
        const { request: last, earlier = [] } = find(id) ?? {};
        const others = [...earlier, ...(last ? [last] : [])].filter(
          (each) => each.id !== request?.id,
        );
        change(id, request ? { request, earlier: others } : { request });
        return keeper.flush();
      },
    });
    settle(id, outcome);
    return outcome;
  }

  function settle(id: string, outcome: LinkOutcome) {
    if (outcome.isOut) fold(id);
    else change(id, { state: undefined, target: undefined, problem: outcome.problem });
  }

  async function publish(id: string, publishNow: boolean) {
    const { community } = host;
    const slot = find(id);
    const isBusy = () => find(id)?.state || store.getState().sendingAll > 0;
    if (!slot || isBusy()) return;
    if (!community) return host.askForCommunity();
    if (!(await maySendAsItIs([slot])) || isBusy()) return;
    change(id, { state: 'sending', target: community, problem: undefined });
    const isThrough = await untilLeft(async () => {
      const outcome = await send(id, community, publishNow);
      const isShown = host.community?.group_id === community.group_id;
      tell(outcome, isShown ? '' : `: ${community.display_name}`);
    });
    if (!isThrough) change(id, { state: undefined, target: undefined });
  }

  /** The post behind a link, for the composer; none when it can't be read. */
  async function read({ id, text }: LinkSlot): Promise<CreativityDraft | undefined> {
    const type = detectLinkType(text);
    if (type === 'unknown') return undefined;
    store.setState({ openingId: id });
    change(id, { problem: undefined });
    try {
      return draftOfParsedPost(await host.parse[type](linkIn(text)));
    } catch (error) {
      if (isCancel(error)) throw error;
      change(id, { problem: readingProblem(error) });
      return undefined;
    } finally {
      store.setState({ openingId: null });
    }
  }

  /** The composer takes one post, if the user lets it: the other links wait for their turn. */
  async function openFirst(slots: readonly LinkSlot[]) {
    for (const slot of slots) {
      const draft = await read(slot);
      if (!draft) continue;
      return open({ ...draft, onTaken: () => fold(slot.id) });
    }
  }

  /** Nobody is led away from what he has turned to while the post was being read. */
  function open(draft: CreativityDraft) {
    const go = () => host.openComposer(draft);
    if (host.isInFront) go();
    else toast.info('Пост по ссылке готов', { label: 'Открыть', onPress: go });
  }

  return {
    store,

    setHost(next: LinkHost) {
      host = next;
    },

    /** What the account's posts begin with; links that stand here already keep theirs. */
    setIncludeSource(next: boolean) {
      if (next === includeSource) return;
      includeSource = next;
      update((slots) =>
        slots.map((slot) => (isFilled(slot) ? slot : { ...slot, includeSource: next })),
      );
    },

    /** Brings back what the last run of the app has left, and learns what has become of it. */
    async restore() {
      const work = await loadKeptLinks(place);
      if (!work) return;
      keeper.markRestored(work);
      update((slots) => [...work.slots, ...slots]);
      const doubtful = work.slots.flatMap(({ id, request }) => (request ? { id, request } : []));
      for (const { id } of doubtful) change(id, { state: 'checking' });
      await Promise.all(
        doubtful.map(async ({ id, request }) => {
          const post = await findPublication(request.id).catch(() => null);
          const slot = find(id);
          if (!slot) return;
          if (!post) return change(id, { state: undefined });
          const outcome = outcomeOf(post, slot, true);
          settle(id, outcome);
          tell(outcome);
        }),
      );
    },

    /** The composer has made a post of what stands at this address: nothing is left to be sent. */
    settleUsed(address: string) {
      const used = store
        .getState()
        .slots.find(
          ({ text, state, isInComposer }) =>
            isInComposer && !state && postOf(text) === postOf(address),
        );
      if (used) fold(used.id);
    },

    flush: keeper.flush,

    change,
    write,

    remove: (id: string) =>
      update((slots) => (slots.length > 1 ? slots.filter((slot) => slot.id !== id) : slots)),

    sendVk: (id: string) => publish(id, true),
    sendGarage: (id: string) => publish(id, false),

    async toCreativity(id: string) {
      const slot = find(id);
      const { openingId, sendingAll } = store.getState();
      // A second answer would open a fresh composer over the text begun in the first.
      if (!slot || openingId || sendingAll > 0) return;
      await untilLeft(async () => {
        const draft = await read(slot);
        const problem = find(id)?.problem;
        if (!draft) return problem && toast.error(problem);
        open({ ...draft, onTaken: () => change(id, { isInComposer: true }) });
      });
    },

    async sendAll() {
      const { slots } = store.getState();
      const { community } = host;
      const filled = slots.filter(isWaiting);
      const ofType = (type: LinkType) => filled.filter(({ text }) => detectLinkType(text) === type);
      if (!canSendAll(store.getState())) return;
      if (ofType('unknown').length > 0) {
        return toast.error(unknownLinksText(ofType('unknown'), slots));
      }
      if (ofType('vk').length > 0 && !community) return host.askForCommunity();
      if (!(await maySendAsItIs(ofType('vk'))) || !canSendAll(store.getState())) return;

      store.setState({ sendingAll: filled.length });
      // Wherever the user turns meanwhile, these go to the community that he saw when he pressed.
      changeAll({ target: community ?? undefined, problem: undefined });
      const outcomes = new Map<LinkSlot, LinkOutcome>();
      const isThrough = await untilLeft(async () => {
        await openFirst(ofType('telegram'));
        for (const slot of community ? ofType('vk') : []) {
          const outcome = await send(slot.id, community as Community, true);
          outcomes.set(slot, outcome);
          // Each of the others would wait as long for a service that is out of reach.
          if (!outcome.isOut && outcome.isUnknown) break;
        }
      });
      update((all) => all.filter(isFilled));
      changeAll({ target: undefined });
      store.setState({ sendingAll: 0 });
      const summary = isThrough && summaryOf(outcomes, store.getState().slots);
      if (summary) toast[summary.kind](summary.text, undefined, summary.durationMs);
    },
  };
}

export const canSendAll = ({ slots, sendingAll, openingId }: LinkListState) =>
  slots.some(isWaiting) &&
  sendingAll === 0 &&
  !openingId &&
  !slots.some(({ state }) => state === 'sending' || state === 'checking');

/** What is out in another community than the one shown by now is told with its name. */
function tell(outcome: LinkOutcome, where = '') {
  if (!outcome.isOut) toast.error(outcome.problem);
  else if (outcome.trouble) toast.error(outcome.trouble);
  else toast.success(outcome.said + where);
}

function readingProblem(error: unknown): string {
  const text = extractErrorMessage(error);
  return text.includes('приватный') ? `${text}. Настройте API ID и Hash в разделе «Тг».` : text;
}

/** False when it has stopped halfway; nobody tells of the end of an account's own session. */
async function untilLeft(run: () => Promise<unknown>): Promise<boolean> {
  try {
    await run();
    return true;
  } catch (error) {
    tellError(error);
    return false;
  }
}
