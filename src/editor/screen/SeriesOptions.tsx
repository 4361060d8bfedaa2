import { PostSwitch } from '@/post/options/PostSwitch';
import { ScheduleRow } from '@/post/options/ScheduleRow';
import { AppButton } from '@/ui/kit/AppButton';
import type { PostEditor } from './usePostEditor';
import type { Series } from './useSeries';

/** Creates a series of posts from this one, on days described in words. */
export function SeriesOptions({ editor, series }: { editor: PostEditor; series: Series }) {
  const { session, item, env, isUploading } = editor;
  const make = async () => {
    if (await editor.confirmComplete()) await series.make();
  };
  return (
    <ScheduleRow
      isOn={series.isOpen}
      onToggle={() => series.setIsOpen(!series.isOpen)}
      days={series.text}
      onChangeDays={series.setText}
      disabled={series.isRunning}
    >
      {env.canReplacePrevious && !item.story_only && (
        <PostSwitch
          option="replace_previous"
          isOn={item.replace_previous}
          onChange={(replace_previous) => void session.change({ replace_previous })}
        />
      )}
      {series.text.trim() !== '' && (
        <AppButton
          title={isUploading ? 'Загрузка…' : 'Создать публикации по расписанию'}
          disabled={isUploading}
          loading={series.isRunning}
          onPress={() => void make()}
        />
      )}
    </ScheduleRow>
  );
}
