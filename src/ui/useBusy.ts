import { useState } from 'react';
import { tellError } from '@/core/errors/tellError';

export type Busy = ReturnType<typeof useBusy>;

/**
 * Says whether what the user has begun here is still on its way, from the press until its result is in place: a photo,
 * for one, comes only seconds after the gallery has closed. What must not go without it is disabled meanwhile.
 */
export function useBusy() {
  const [count, setCount] = useState(0);
  return {
    isBusy: count > 0,
    /** Runs the work of a press; a failure is told. */
    async run(
      work: () => Promise<void>,
      onError: (error: unknown) => void = (error) => tellError(error),
    ) {
      setCount((before) => before + 1);
      await work().catch(onError);
      setCount((before) => before - 1);
    },
  };
}
