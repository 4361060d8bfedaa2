import { useQueryClient } from '@tanstack/react-query';
import { isCancel } from 'axios';
import { useState } from 'react';
import { useStore } from 'zustand';
import { tellError } from '@/core/errors/tellError';
import { toast } from '@/core/toast';
import { useStableCallbacks } from '@/core/useStableCallbacks';
import { useGarageApi } from '@/garage/data/api/useGarageApi';
import { useGarageScope } from '@/garage/data/scope/GarageScopeContext';
import { garageKey } from '@/garage/data/scope/garageScope';
import { nameGroup } from '@/garage/data/scope/getPostGroupId';
import { createSeriesOnce, validateSeries } from '@/garage/data/writes/createSeriesOnce';
import { finishSeries } from '@/garage/data/writes/seriesHours';
import { ITEM_CHANGED_TEXT, tellWriteError } from '@/garage/data/writes/tellWriteError';
import { withCommunity } from '@/post/group/withCommunity';
import { pluralForm, pluralize } from '@/ui/format/formatNumber';
import { showConfirm } from '@/ui/showConfirm';
import { useMounted } from '@/ui/useMounted';
import type { PostEditor } from './usePostEditor';

const LISTED_DATES = 5;

/** `describeCreated('Создан', 1)` is "Создана 1 публикация". */
function describeCreated(verb: string, count: number): string {
  const posts = pluralize(count, 'публикация', 'публикации', 'публикаций');
  return `${verb}${pluralForm(count, 'а', 'о')} ${posts}`;
}

type Plan = { dates: string[]; count: number; revision: number; groupId: string | null };

export type Series = ReturnType<typeof useSeries>;

/** Creates a series of dated posts from the one that is open. */
export function useSeries({ session, item, canWrite, env, ...editor }: PostEditor) {
  const scope = useGarageScope();
  const api = useGarageApi();
  const client = useQueryClient();
  const isMounted = useMounted();
  const text = useStore(session.store, ({ series }) => series);
  const setText = (series: string) =>
    session.store.setState((state) => ({
      series,
      seriesBefore: state.series.trim() ? state.seriesBefore : item.schedule_text,
    }));
  // Until the user has folded it himself: restored days arrive a moment after the editor has opened.
  const [isOpen = text !== '', setIsOpen] = useState<boolean>();
  const [isRunning, setIsRunning] = useState(false);
  const isAllowed = () => isMounted.current && canWrite && env.canPublish && !editor.isUploading;

  const callbacks = useStableCallbacks({
    isAllowed,
    /** Asks, then creates the posts; true once they exist. */
    async make(): Promise<boolean> {
      const plan = await validate();
      return typeof plan === 'object' ? confirm(plan) : plan;
    },
    async create({ count, revision, groupId }: Plan) {
      if (!isAllowed()) return false;
      if (groupId !== env.groupId) {
        toast.info(ITEM_CHANGED_TEXT);
        return false;
      }
      setIsRunning(true);
      const key = garageKey(scope);
      try {
        const { id, is_ad, replace_previous } = item;
        const schedule = {
          garage_item_id: id,
          schedule_text: text,
          is_ad,
          replace_previous: env.canReplacePrevious && replace_previous,
        };
        const { seriesBefore } = session.store.getState();
        // All posts of the series copy it.
        const group = env.canChooseGroup
          ? nameGroup(item, { groups: env.groups, activeGroupId: groupId })
          : {};
        const named = group.target_group && (await session.changeWithoutRetry(group));
        if (group.target_group && !named) return false;
        const known = {
          edit_rev: named ? session.getRevision() : revision,
          schedule_text: seriesBefore,
          scheduled_at: item.scheduled_at,
        };
        const root = await createSeriesOnce(api, schedule, known);
        if (root) session.acknowledge(root);
        void client.invalidateQueries({ queryKey: key, exact: true });
        if (!isMounted.current) return false;
        toast.success(describeCreated('Создан', count));
        setText('');
        return true;
      } catch (error) {
        if (isCancel(error)) return false;
        void client.invalidateQueries({ queryKey: key, exact: true });
        await tellWriteError(error as Error, api, item.id, 'Публикации не созданы');
        return false;
      } finally {
        setIsRunning(false);
      }
    },
  });

  async function validate() {
    if (!isAllowed() || isRunning) return false;
    setIsRunning(true);
    try {
      session.saveFields();
      await session.untilIdle();
      // The service copies the stored post.
      if (session.isUnsaved()) {
        toast.info('Сначала сохраните изменения');
        return false;
      }
      const { schedule_text } = session.getItem();
      if (schedule_text === text && session.store.getState().seriesBefore !== text) {
        // An earlier press has created them, and its reply was lost.
        const isMoved = await finishSeries(api).catch(() => false);
        if (isMoved) session.acknowledge(await api.getFresh(item.id));
        toast.success('Эти публикации уже созданы');
        setText('');
        return true;
      }
      const revision = session.getRevision();
      const { dates, count } = await validateSeries(api, text, session.getItem());
      if (callbacks.isAllowed()) {
        if (count <= env.maxSeries) return { dates, count, revision, groupId: env.groupId };
        toast.info(`Можно не больше ${env.maxSeries} дат — уберите лишние`);
      }
      return false;
    } catch (error) {
      tellError(error);
      return false;
    } finally {
      setIsRunning(false);
    }
  }

  async function confirm(plan: Plan) {
    const { dates, count } = plan;
    const more = count > LISTED_DATES ? ` и ещё ${count - LISTED_DATES}...` : '';
    const listed = dates.slice(0, LISTED_DATES).join(', ') + more;
    const title = describeCreated('Будет создан', count);
    const message = withCommunity(listed, editor.askedGroupName);
    const isAgreed = await showConfirm({ title, message, yes: 'Создать' });
    return isAgreed && callbacks.create(plan);
  }

  return {
    text,
    setText,
    isOpen,
    setIsOpen,
    isRunning,
    make: callbacks.make,
    /** Days are typed whose posts are not created yet. */
    hasPendingDays: isOpen && text.trim() !== '' && canWrite && env.canPublish,
  };
}
