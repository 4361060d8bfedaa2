import { isCancel } from 'axios';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import { toast } from '@/core/toast';
import type { CreativityDraft } from '@/navigation/CreativityDraft';
import { joinSentences } from '@/ui/format/joinSentences';
import type { Slots } from './createSlots';
import type { LinkSlot } from './LinkSlot';
import { detectLinkType, extractLink } from './linkType';
import { type ParsedPost, toComposerDraft } from './parsedPost';

export type ComposerHost = {
  parse: Record<'vk' | 'telegram', (link: string) => Promise<ParsedPost>>;
  /** Whether the screen with the links is shown. */
  isInFront: boolean;
  openComposer: (draft: CreativityDraft) => void;
  openTelegramSettings: () => void;
};

const TELEGRAM_HINT = 'Настройте API ID и Hash в разделе «Тг».';

/** Opens the post behind a link in the composer. */
export function createComposerOpener(
  { store, find, change, fold }: Slots,
  getHost: () => ComposerHost,
) {
  /** Loads the post behind a link as a draft; undefined if it can't be read, or is no longer wanted. */
  async function loadPost({ id, text }: LinkSlot): Promise<CreativityDraft | undefined> {
    const type = detectLinkType(text);
    if (type === 'unknown') return undefined;
    const link = extractLink(text);
    /** The slot as it is by now; undefined once it was removed, sent, or given another link. */
    const findWaiting = () => {
      const slot = find(id);
      return slot && !slot.state && extractLink(slot.text) === link ? slot : undefined;
    };
    store.setState({ openingId: id });
    change(id, { problem: undefined });
    try {
      const draft = toComposerDraft(await getHost().parse[type](link));
      const slot = findWaiting();
      if (!slot) return undefined;
      const { scheduledAt, includeSource, community } = slot;
      const time = scheduledAt ? { scheduleEnabled: true, scheduledAt } : {};
      // Only the card of a VK link has them.
      const options = type === 'vk' ? { ...time, includeSource } : {};
      return { ...draft, ...options, link, groupId: community?.group_id };
    } catch (error) {
      if (isCancel(error)) throw error;
      if (findWaiting()) change(id, { problem: describeParseError(error) });
      return undefined;
    } finally {
      store.setState({ openingId: null });
    }
  }

  /** No row leads to these settings, which a private channel needs. */
  const findRemedy = (problem: string) =>
    problem.endsWith(TELEGRAM_HINT)
      ? { label: 'Открыть', onPress: getHost().openTelegramSettings }
      : undefined;

  /** If the user has gone to another screen meanwhile, a toast offers the post instead. */
  function show(draft: CreativityDraft) {
    const open = () => getHost().openComposer(draft);
    if (getHost().isInFront) open();
    else toast.info('Пост по ссылке готов', { label: 'Открыть', onPress: open });
  }

  return {
    async open(slot: LinkSlot) {
      const { id } = slot;
      const draft = await loadPost(slot);
      const problem = find(id)?.problem;
      if (!draft) return problem && toast.error(problem, findRemedy(problem));
      show({ ...draft, onAccepted: () => change(id, { isInComposer: true }) });
    },

    /** Opens the first post that can be read: the composer takes one at a time, the other links wait. */
    async openFirst(slots: readonly LinkSlot[]) {
      for (const slot of slots) {
        const draft = await loadPost(slot);
        if (!draft) continue;
        return show({ ...draft, onAccepted: () => fold(slot.id) });
      }
    },
  };
}

function describeParseError(error: unknown): string {
  const text = extractErrorMessage(error);
  return text.includes('приватный') ? joinSentences(text, TELEGRAM_HINT) : text;
}
