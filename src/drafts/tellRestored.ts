import { toast } from '@/core/toast';

/** Briefly, as it covers the buttons above an editor. A change made long ago must not go out unseen. */
export const tellRestored = () => toast.info('Несохранённые правки восстановлены', undefined, 2000);
