import { useState } from 'react';
import type { TeamTask } from '@/team/data/useTeamTask';
import { type TeamConfirmAction, TeamConfirmation } from '@/team/kit/TeamConfirmation';

/**
 * Asks before an action, which then runs in `task`. A failure keeps the question open and shows its reason. The page
 * has to render `confirmation`.
 */
export function useTeamQuestion(task: TeamTask) {
  const [action, setAction] = useState<TeamConfirmAction | null>(null);
  const close = () => setAction(null);
  return {
    ask(next: TeamConfirmAction) {
      task.setError(null);
      setAction(next);
    },
    isAsking: action !== null,
    confirmation: (
      <TeamConfirmation
        action={action}
        busy={task.busy}
        error={task.error}
        onCancel={close}
        onConfirm={() => {
          if (!action) return;
          void task.change(action.failure, async () => {
            await action.run();
            close();
          });
        }}
      />
    ),
  };
}
