import type { ReactNode } from 'react';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import { AppText } from '@/ui/kit/AppText';
import { RefreshProblem } from '@/ui/list/RefreshProblem';
import { useAdminVkApi } from '@/vk/useAdminVkApi';
import { type Ban, NO_VK_KEY_TEXT, OWN_GROUP_ERROR, useCurrentBan } from './bans';
import { untilLabel } from './banTerms';

type Props = { gid: string; ownerId: number; children: ReactNode };

/**
 * Shows its children only when VK confirms that this person or community isn't banned. A new ban replaces the
 * old one, so "for a week" would shorten a permanent ban.
 */
export function BanOffer({ gid, ownerId, children }: Props) {
  const hasKey = useAdminVkApi() !== undefined;
  const { data: ban, error, refetch } = useCurrentBan(gid, ownerId);
  if (ban === null) return children;
  if (error && !ban) {
    const text = `Не удалось проверить чёрный список. ${extractErrorMessage(error)}`;
    return <RefreshProblem text={text} onRetry={() => void refetch()} />;
  }
  return (
    <AppText tone="sub" aria-live="polite">
      {hasKey ? describe(ban) : NO_VK_KEY_TEXT}
    </AppText>
  );
}

function describe(ban: Ban | undefined) {
  if (!ban) return 'Проверяем чёрный список…';
  return ban.isOwnGroup ? OWN_GROUP_ERROR : `Уже в чёрном списке ${untilLabel(ban.end_date)}`;
}
