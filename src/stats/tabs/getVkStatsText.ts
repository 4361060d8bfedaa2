import type { EmptyText } from '@/ui/list/EmptyState';
import type { VkStatsData } from '../data/vkStatsData';

/** The empty state of a tab with VK's figures: VK refuses them, or there are none. */
export function getVkStatsText(
  { unavailable, days }: VkStatsData,
  none: string,
  action?: EmptyText['action'],
): EmptyText | undefined {
  if (unavailable) {
    return {
      title: 'ВКонтакте не отдаёт статистику',
      subtitle:
        'Для этого сообщества ВКонтакте сейчас отвечает ошибкой. Попробуем снова через час.',
    };
  }
  return days.length === 0 ? { title: 'Нет данных', subtitle: none, action } : undefined;
}

/** A share in whole percent, halves upward. */
export const pctStr = (value: number, whole: number) =>
  whole === 0 ? '0%' : `${Math.round((value * 100) / whole)}%`;

/** A share with one decimal. */
export const exactPct = (value: number, whole: number) =>
  whole === 0 ? '0%' : `${((value * 100) / whole).toFixed(1)}%`;
