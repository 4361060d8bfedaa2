import { useRef, useState } from 'react';
import { toast } from '@/core/toast';
import { getGeolocation } from '@/platform/geolocation';
import type { GarageItem } from '@/records/posts/garage';
import { showConfirm } from '@/ui/showConfirm';
import { useMounted } from '@/ui/useMounted';

export type PostPosition = Pick<GarageItem, 'geo_lat' | 'geo_lng'>;
export type PositionSearch = ReturnType<typeof usePosition>;

const roundDegrees = (degrees: number) => Number(degrees.toFixed(6));

/** Finds the place of a post for `onChange`, which also tells the user. Held by the editor, as its options can be folded. */
export function usePosition(onChange: (position: PostPosition) => void) {
  const isMounted = useMounted();
  const [isLocating, setIsLocating] = useState(false);
  /** Raised by every press, so that a position found after the user has cleared it is dropped. */
  const lastRequest = useRef(0);
  /** While the user is asked whether to go on without it: a position found meanwhile waits for his answer. */
  const question = useRef<Promise<boolean>>(undefined);

  async function locate() {
    const own = ++lastRequest.current;
    const isLatest = () => isMounted.current && lastRequest.current === own;
    setIsLocating(true);
    try {
      const found = await getGeolocation();
      await question.current;
      if (!isLatest()) return;
      if (found) {
        onChange({
          geo_lat: roundDegrees(found.latitude),
          geo_lng: roundDegrees(found.longitude),
        });
      } else toast.info('Разрешите доступ к геолокации в настройках');
    } catch {
      if (isLatest()) toast.error('Не удалось определить местоположение');
    } finally {
      if (lastRequest.current === own) setIsLocating(false);
    }
  }

  function stop() {
    lastRequest.current += 1;
    setIsLocating(false);
  }

  return {
    isLocating,
    locate,
    stop,
    clear() {
      stop();
      onChange({ geo_lat: null, geo_lng: null });
    },
    /** Call it before the post is saved or sent: asks whether to go on without a place that isn't found yet. */
    async confirmWithout(): Promise<boolean> {
      if (!isLocating) return true;
      question.current = showConfirm({
        title: 'Место ещё определяется',
        message: 'Продолжить без геопозиции?',
        yes: 'Продолжить',
        no: 'Подождать',
      });
      const isAgreed = await question.current;
      if (isAgreed) stop();
      return isAgreed && isMounted.current;
    },
  };
}
