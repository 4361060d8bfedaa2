import { toast } from '@/core/toast';

/**
 * Tells the user that a draft was restored, so that he doesn't publish an old change unnoticed. Only for two seconds,
 * because the toast covers the editor's buttons.
 */
export const tellRestored = () => toast.info('Несохранённые правки восстановлены', undefined, 2000);
