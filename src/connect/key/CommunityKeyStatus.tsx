import { AppButton } from '@/ui/kit/AppButton';
import { AppRow } from '@/ui/kit/AppRow';
import { useAppTheme } from '@/ui/ThemeProvider';
import type { CommunityKeyRow } from './CommunityKeyRow';

type Props = {
  row: CommunityKeyRow;
  /** The request for this community that runs. */
  doing: 'check' | 'save' | null;
  disabled: boolean;
  onGetKey: () => void;
};

export function CommunityKeyStatus({ row, doing, disabled, onGetKey }: Props) {
  const { ink } = useAppTheme();
  const isPending = !row.hasKey && !row.skipped;
  return (
    <AppRow
      title={row.name}
      titleLines={2}
      subtitle={doing ? DOING[doing] : statusOf(row)}
      subtitleColor={row.hasKey ? ink.ok : undefined}
      right={
        isPending && (
          <AppButton
            title={row.role === 'editor' ? 'Вставить ключ' : 'Получить ключ'}
            variant="secondary"
            fullWidth={false}
            disabled={disabled}
            onPress={onGetKey}
          />
        )
      }
    />
  );
}

const DOING = { check: 'Проверяем…', save: 'Сохраняем…' };

function statusOf({ hasKey, skipped, role }: CommunityKeyRow) {
  if (hasKey) return 'Ключ получен';
  if (skipped) return 'Не нужно';
  return role === 'editor' ? 'Ключ может получить только администратор сообщества' : 'Ключа нет';
}
