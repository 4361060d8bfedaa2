import { useState } from 'react';
import { PostSwitch } from '@/post/options/PostSwitch';
import { ScheduleRow } from '@/post/options/ScheduleRow';
import { AppButton } from '@/ui/kit/AppButton';
import type { PostEditor } from './usePostEditor';
import { useSeries } from './useSeries';

/** Many posts out of this one, by days described in words. */
export function SeriesOptions({ editor }: { editor: PostEditor }) {
  const series = useSeries(editor);
  // Days left unsaved come back a moment after the editor has opened.
  const [isOpen = series.text !== '', setIsOpen] = useState<boolean>();
  const { session, item, isTeam, isUploading } = editor;
  return (
    <ScheduleRow
      isOn={isOpen}
      onToggle={() => setIsOpen(!isOpen)}
      days={series.text}
      onChangeDays={series.setText}
      disabled={series.isRunning}
    >
      {!isTeam && !item.story_only && (
        <PostSwitch
          option="replacePrevious"
          isOn={item.replace_previous}
          onChange={(replace_previous) => void session.change({ replace_previous })}
        />
      )}
      {series.text.trim() !== '' && (
        <AppButton
          title={isUploading ? 'Загрузка…' : 'Создать публикации по расписанию'}
          disabled={isUploading}
          loading={series.isRunning}
          onPress={() => void series.check()}
        />
      )}
    </ScheduleRow>
  );
}
