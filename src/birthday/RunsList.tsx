import type { BirthdayRun } from '@/records/settings/birthday';
import { AppGroup } from '@/ui/kit/AppGroup';
import { AppRow } from '@/ui/kit/AppRow';
import { useAppTheme } from '@/ui/ThemeProvider';
import { formatCoverage, runPostId, runSubtitle, runTone } from './birthdayTexts';

const MAX_SHOWN = 10;

type Props = { gid: string; runs: readonly BirthdayRun[]; onOpenPost: (vkPostId: string) => void };

/** The latest greetings; a press opens the post. */
export function RunsList({ gid, runs, onOpenPost }: Props) {
  const { ink } = useAppTheme();
  return (
    <AppGroup>
      {runs.length === 0 && <AppRow title="Публикаций ещё не было" disabled />}
      {runs.slice(0, MAX_SHOWN).map((run) => {
        const days = formatCoverage(run.covered_start, run.covered_end);
        const outcome = runSubtitle(run);
        const tone = runTone(run);
        const postId = runPostId(gid, run);
        return (
          <AppRow
            key={`${run.covered_start} ${run.created_at}`}
            title={days}
            subtitle={outcome}
            subtitleColor={tone && ink[tone]}
            accessibilityLabel={`${days}, ${outcome}`}
            hasChevron={Boolean(postId)}
            onPress={postId ? () => onOpenPost(postId) : undefined}
          />
        );
      })}
    </AppGroup>
  );
}
