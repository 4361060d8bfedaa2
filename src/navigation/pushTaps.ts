import { logFailure } from '@/core/errors/localLog';
import { createStickyEvent } from '@/core/events/createStickyEvent';
import { forgetLastTap, getLaunchTap, type NoticeTap, onNoticeTap } from '@/platform/notifications';
import type { PushRoute } from './PushRoute';
import { routeForPush } from './routeForPush';

const MAX_KEYS = 100;

const routes = createStickyEvent<PushRoute>({ keptMs: 60_000 });
const handled = new Set<string>();
let stop: (() => void) | undefined;

/** Listens to taps on notices, including the one that has started the app. */
export function startNativePushClicks(): () => void {
  if (stop) return stop;
  let wasTapped = false;
  const stopListening = onNoticeTap((tap) => {
    wasTapped = true;
    accept(tap);
  });
  const stopThis = () => {
    stopListening();
    routes.clear();
    handled.clear();
    if (stop === stopThis) stop = undefined;
  };
  stop = stopThis;
  getLaunchTap()
    .then((tap) => {
      if (tap && stop === stopThis && !wasTapped) accept(tap);
    })
    .catch((error: Error) =>
      logFailure('[Push] Не удалось восстановить нажатие при запуске:', error),
    );
  return stopThis;
}

/** A sticky event for `PushHandler`: it also gets a tap of the last minute, from before it was mounted. */
export const onNativePushRoute = routes.listen;

function accept({ key, data }: NoticeTap) {
  if (handled.has(key)) return;
  handled.add(key);
  const [oldest] = handled;
  if (handled.size > MAX_KEYS && oldest) handled.delete(oldest);
  forgetLastTap().catch((error: Error) =>
    logFailure('[Push] Не удалось очистить обработанное нажатие:', error),
  );
  const route = routeForPush(data);
  if (route) routes.put(route);
  else routes.clear();
}
