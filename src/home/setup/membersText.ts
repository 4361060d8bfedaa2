import { pluralize } from '@/ui/format/pluralize';

const UNKNOWN = 'Количество участников недоступно';

type Known = {
  hasKey: boolean;
  isLoginWorking: boolean;
  isFailed: boolean;
  /** What VK has told, if it has told anything yet. */
  info: { members_count?: number } | undefined;
};

/** The line under the name of the active community. */
export function membersText({ hasKey, isLoginWorking, isFailed, info }: Known): string {
  if (!hasKey) return 'Нет ключа';
  if (!isLoginWorking) return UNKNOWN;
  if (!info) return isFailed ? UNKNOWN : 'Участники: …';
  const { members_count: count } = info;
  if (count === undefined || !Number.isInteger(count) || count < 0) return UNKNOWN;
  return pluralize(count, 'участник', 'участника', 'участников');
}
