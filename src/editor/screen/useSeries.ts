import { useQueryClient } from '@tanstack/react-query';
import { isCancel } from 'axios';
import { useState } from 'react';
import { extractErrorMessage, garageConflict } from '@/core/errorTexts';
import { useGarageScope } from '@/garage/data/GarageScopeContext';
import { invalidateGarageList } from '@/garage/data/garageList';
import { garageKey } from '@/garage/data/garageScope';
import { isPublishOutcomeUnknown } from '@/garage/data/publishPost';
import { refreshGarageActionConflict } from '@/garage/data/refreshGarageActionConflict';
import { useGarageApi } from '@/garage/data/useGarageApi';
import { useGarageLifetime } from '@/garage/data/useGarageLifetime';
import { useSteadyHandlers } from '@/garage/tab/useSteadyHandlers';
import { showAlert } from '@/platform/alert';
import type { GarageItem } from '@/records/garage';
import { toast } from '@/ui/toast';
import type { PostEditor } from './usePostEditor';

const TEAM_MAX = 30;
const LISTED_DATES = 5;
const UNKNOWN_TEXT =
  'Не удалось узнать, созданы ли публикации. Проверьте Гараж, прежде чем создавать ещё раз.';

/** Makes a series of dated posts out of the one that is open. */
export function useSeries({
  session,
  item,
  isTeam,
  canWrite,
  publishAllowed,
  ...editor
}: PostEditor) {
  const scope = useGarageScope();
  const api = useGarageApi();
  const client = useQueryClient();
  const isMounted = useGarageLifetime();
  const [text, setText] = useState('');
  const [isRunning, setIsRunning] = useState(false);
  const isAllowed = () => isMounted.current && canWrite && publishAllowed && !editor.isUploading;
  const request = () => ({
    schedule_text: text,
    tz_offset_minutes: new Date().getTimezoneOffset(),
  });

  const steady = useSteadyHandlers({
    isAllowed,
    async create(count: number, revision: number) {
      if (!isAllowed()) return;
      setIsRunning(true);
      const key = garageKey(scope);
      try {
        const { is_ad, replace_previous } = item;
        const body = {
          ...request(),
          garage_item_id: item.id,
          is_ad,
          replace_previous: !isTeam && replace_previous,
        };
        const { items, root } = await api.schedule(body, revision);
        finish(root ?? items.find(({ id }) => id === item.id));
      } catch (error) {
        if (isCancel(error)) return;
        const isUnknown = isPublishOutcomeUnknown(error);
        const made = (isUnknown || garageConflict(error)) && (await findMade());
        if (made) {
          finish(made);
        } else if (isUnknown) {
          toast.error(UNKNOWN_TEXT);
          void invalidateGarageList(client, key);
        } else if (!(await refreshGarageActionConflict(error, item.id, { api, key }, client))) {
          toast.error(extractErrorMessage(error));
        }
      } finally {
        setIsRunning(false);
      }

      function finish(root: GarageItem | undefined) {
        if (root) session.acknowledge(root);
        void invalidateGarageList(client, key);
        if (!isMounted.current) return;
        toast.success(`Создано ${count} публикаций`);
        setText('');
      }

      /** The reply may be lost, or the phone may have sent the request twice: the series is there. */
      async function findMade() {
        const fresh = await api.getFresh(item.id).catch(() => undefined);
        const isNew = item.schedule_text !== text && fresh?.schedule_text === text;
        return isNew ? fresh : undefined;
      }
    },
  });

  async function check() {
    if (!isAllowed() || isRunning) return;
    setIsRunning(true);
    try {
      session.saveFields();
      await session.untilIdle();
      // A series repeats the post as it is stored.
      if (session.isUnsaved()) {
        toast.info('Сначала сохраните изменения');
        return;
      }
      const revision = session.getRevision();
      const { dates, count, error } = await api.scheduleValidate(request());
      if (error) {
        toast.error(error);
      } else if (steady.isAllowed()) {
        if (isTeam && count > TEAM_MAX) toast.info('Можно не больше 30 дат — уберите лишние');
        else ask(dates, count, revision);
      }
    } catch (error) {
      if (!isCancel(error)) toast.error(extractErrorMessage(error));
    } finally {
      setIsRunning(false);
    }
  }

  function ask(dates: string[], count: number, revision: number) {
    const more = count > LISTED_DATES ? ` и ещё ${count - LISTED_DATES}...` : '';
    const listed = dates.slice(0, LISTED_DATES).join(', ') + more;
    showAlert(`Будет создано ${count} публикаций`, listed, [
      { text: 'Отмена', style: 'cancel' },
      { text: 'Создать', onPress: () => void steady.create(count, revision) },
    ]);
  }

  return { text, setText, isRunning, check };
}
