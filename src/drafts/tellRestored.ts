import { toast } from '@/core/toast';

const TEXT = 'Несохранённые правки восстановлены';

/**
 * Tells the user that a draft was restored, so that he doesn't publish an old change unnoticed. Only for two seconds,
 * because the toast covers the editor's buttons.
 */
export const tellRestored = () => toast.info(TEXT, undefined, 2000);

const MAX_NAMES = 3;

/** The same for edits that aren't in front of the user, with their names. */
export function tellRestoredElsewhere(names: readonly string[]): void {
  const more = names.length > MAX_NAMES ? ` и ещё ${names.length - MAX_NAMES}` : '';
  toast.info(`${TEXT}: ${names.slice(0, MAX_NAMES).join(', ')}${more}`, undefined, 6000);
}
