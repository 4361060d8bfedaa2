import { useState } from 'react';
import { BotCommunityScreen } from '../bots/BotCommunityScreen';
import { CommunityScreen } from './CommunityScreen';

type Page = 'card' | 'bot';
type Props = { groupId: string; first: Page; onBack: () => void };

/** The card of a community and the page of its bot, which lead to each other. "Назад" first returns to `first`. */
export function CommunityPages({ groupId, first, onBack }: Props) {
  const [page, setPage] = useState(first);
  const goBack = page === first ? onBack : () => setPage(first);
  return page === 'card' ? (
    <CommunityScreen groupId={groupId} onBack={goBack} onOpenBot={() => setPage('bot')} />
  ) : (
    <BotCommunityScreen groupId={groupId} onBack={goBack} onOpenCard={() => setPage('card')} />
  );
}
