import { isAccountSessionCurrent } from '@/core/session/accountSession';
import { useAccountSession } from '@/core/session/useAccountSession';
import { toast } from '@/core/toast';
import { useMounted } from '@/ui/useMounted';

const NOTICE_MS = 4000;

function trashNoticeText(count: number, skipped = 0): string {
  const moved = count === 1 ? 'Запись перемещена в корзину' : `Перемещено в корзину: ${count}`;
  return skipped > 0
    ? `${moved}. Не удалено: ${skipped} — записи изменили или они уже вышли`
    : moved;
}

/**
 * Returns a function that shows a toast after posts went to the trash. `openTrash` gets a function that
 * tells whether the screen behind that toast is still open.
 */
export function useGarageTrashNotice(openTrash: (isCurrent: () => boolean) => void) {
  const isMounted = useMounted();
  const session = useAccountSession();
  const isCurrent = () => isMounted.current && isAccountSessionCurrent(session);
  return (count: number, skipped = 0): void => {
    if (count <= 0 || !isCurrent()) return;
    const onPress = () => {
      if (isCurrent()) openTrash(isCurrent);
    };
    toast.success(
      trashNoticeText(count, skipped),
      { label: 'Открыть корзину', onPress },
      NOTICE_MS,
    );
  };
}
