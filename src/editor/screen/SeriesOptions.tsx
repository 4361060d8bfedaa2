import { useState } from 'react';
import { View } from 'react-native';
import { ScheduleInput } from '@/post/fields/ScheduleInput';
import { AppButton } from '@/ui/kit/AppButton';
import { CheckRow } from '@/ui/kit/CheckRow';
import type { PostEditor } from './usePostEditor';
import { useSeries } from './useSeries';

/** Many posts out of this one, by days described in words. */
export function SeriesOptions({ editor }: { editor: PostEditor }) {
  const series = useSeries(editor);
  // Days left unsaved come back a moment after the editor has opened.
  const [isOpen = series.text !== '', setIsOpen] = useState<boolean>();
  const { session, item, isTeam, isUploading } = editor;
  return (
    <View>
      <CheckRow
        label="Расписание"
        topic="post_schedule"
        checked={isOpen}
        onToggle={() => setIsOpen(!isOpen)}
      />
      {isOpen && (
        <>
          <ScheduleInput
            value={series.text}
            onChange={series.setText}
            editable={!series.isRunning}
          />
          {!isTeam && !item.story_only && (
            <CheckRow
              label="На стене только последний пост серии"
              topic="post_replace_previous"
              checked={item.replace_previous}
              onToggle={() => void session.change({ replace_previous: !item.replace_previous })}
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
        </>
      )}
    </View>
  );
}
