/**
 * Turns touches on a picture into a scale and a translation, as pure functions that take a zoom
 * state and return the next one. A gesture runs through `startTouch`, `moveTouch` and `endTouch`:
 * the start notes where the fingers are, each effective move works out `shown` from `committed`
 * and that start, and the end commits the result or springs to a target. As moves build on
 * `committed` and not on the last `shown`, they don't add up.
 */
export type Window = { width: number; height: number };
type Transform = { scale: number; x: number; y: number };
export type Touch = { pageX: number; pageY: number };

export type Zoom = {
  /** The transform after the last gesture. */
  committed: Transform;
  /**
   * The transform to draw now; it runs ahead of `committed` during a gesture.
   */
  shown: Transform;
  /** Whether the change to `shown` is animated. */
  springs: boolean;
  mode: 'none' | 'pinch' | 'pan';
  /**
   * Between the fingers when the last pinch began. It is 0 before the first one, and `moveTouch`
   * then ignores two fingers instead of dividing by it.
   */
  distance: number;
  startX: number;
  startY: number;
  /** One finger that hasn't moved is a tap, also on a zoomed picture. */
  isStill: boolean;
  /**
   * When the last single tap ended, on the same clock as the `now` of `endTouch`; 0 after a double
   * tap.
   */
  lastTap: number;
};

const MAX_SCALE = 5;
/**
 * Above this scale one finger drags the picture and a double tap zooms out; up to it, a double tap
 * zooms in.
 */
const PAN_FROM = 1.05;
/**
 * A pinch let go below this scale springs back to 1.
 */
const STAYS_FROM = 1.15;
const DOUBLE_TAP_SCALE = 2.5;
const DOUBLE_TAP_MS = 300;
/** A finger that rests moves a little. */
const STILL_WITHIN = 8;

const UNZOOMED: Transform = { scale: 1, x: 0, y: 0 };

export const touchArea = ({ width, height }: Window) => ({ width, height: height * 0.8 });
export const pictureBox = ({ width, height }: Window) => ({
  width: width - 32,
  height: height * 0.7,
});

export function newZoom(): Zoom {
  return {
    committed: UNZOOMED,
    shown: UNZOOMED,
    springs: false,
    mode: 'none',
    distance: 0,
    startX: 0,
    startY: 0,
    isStill: true,
    lastTap: 0,
  };
}

/** Limits the translation, so that the picture can't be moved away from the edges of its area. */
function clamp({ scale, x, y }: Transform, window: Window): Transform {
  const area = touchArea(window);
  const box = pictureBox(window);
  // Half of what sticks out of the area on both sides. In a window 400 wide the box is 368, so
  // scale 2 gives (736 - 400) / 2 = 168; at scale 1 the difference is negative and the picture
  // stays centred.
  const maxX = Math.max(0, (box.width * scale - area.width) / 2);
  const maxY = Math.max(0, (box.height * scale - area.height) / 2);
  return {
    scale,
    x: Math.min(maxX, Math.max(-maxX, x)),
    y: Math.min(maxY, Math.max(-maxY, y)),
  };
}

/**
 * Needs at least two touches, which the callers check; the casts only satisfy the compiler.
 * Further fingers are ignored. The start point is the midpoint between the two.
 */
function span([first, second]: readonly Touch[]) {
  const a = first as Touch;
  const b = second as Touch;
  return {
    distance: Math.hypot(a.pageX - b.pageX, a.pageY - b.pageY),
    startX: (a.pageX + b.pageX) / 2,
    startY: (a.pageY + b.pageY) / 2,
  };
}

export function startTouch(zoom: Zoom, touches: readonly Touch[]): Zoom {
  if (touches.length === 2) return { ...zoom, mode: 'pinch', ...span(touches) };
  const [touch] = touches;
  // On an unzoomed picture one finger changes nothing, so the mode stays 'none' and `endTouch` can
  // take it for a tap.
  if (touches.length !== 1 || !touch || zoom.committed.scale <= PAN_FROM) return zoom;
  return { ...zoom, mode: 'pan', startX: touch.pageX, startY: touch.pageY, isStill: true };
}

export function moveTouch(zoom: Zoom, touches: readonly Touch[], window: Window): Zoom {
  const { committed, shown, distance, startX, startY } = zoom;
  const [touch] = touches;
  if (touches.length >= 2 && distance > 0) {
    const now = span(touches);
    // Starting from scale 2, fingers that go from 100 to 150 apart give 2 * 150 / 100 = 3.
    const scale = Math.min(MAX_SCALE, Math.max(1, (committed.scale * now.distance) / distance));
    const x = committed.x + now.startX - startX;
    const y = committed.y + now.startY - startY;
    return { ...zoom, mode: 'pinch', springs: false, shown: clamp({ scale, x, y }, window) };
  }
  // After a pinch has ended the mode is 'none', so a finger left on the screen doesn't drag until
  // `startTouch` is called again.
  if (touches.length === 1 && touch && zoom.mode === 'pan') {
    const [byX, byY] = [touch.pageX - startX, touch.pageY - startY];
    // Once the finger has gone 8 or further, `isStill` remains false for this drag, so coming back
    // to the start doesn't make it a tap.
    if (zoom.isStill && Math.hypot(byX, byY) < STILL_WITHIN) return zoom;
    const [x, y] = [committed.x + byX, committed.y + byY];
    return {
      ...zoom,
      isStill: false,
      springs: false,
      shown: clamp({ scale: shown.scale, x, y }, window),
    };
  }
  return zoom;
}

const springTo = (zoom: Zoom, target: Transform): Zoom => ({
  ...zoom,
  committed: target,
  shown: target,
  springs: true,
  mode: 'none',
});

export function endTouch(zoom: Zoom, touchesLeft: number, window: Window, now: number): Zoom {
  const { mode, shown } = zoom;
  if (mode === 'pinch' && shown.scale < STAYS_FROM) return springTo(zoom, UNZOOMED);
  const isTap = mode === 'none' || (mode === 'pan' && zoom.isStill);
  if (!isTap) {
    const clamped = clamp(shown, window);
    return { ...zoom, committed: clamped, shown: clamped, springs: false, mode: 'none' };
  }
  // A tap counts only when the last finger is lifted.
  if (touchesLeft > 0) return zoom;
  // Taps at 1000 and 1250 are 250 apart and make a pair; at 1350 the second one is too late and
  // becomes a new first tap.
  if (now - zoom.lastTap >= DOUBLE_TAP_MS) return { ...zoom, mode: 'none', lastTap: now };
  const target = shown.scale > PAN_FROM ? UNZOOMED : { ...UNZOOMED, scale: DOUBLE_TAP_SCALE };
  // Forgetting the tap keeps a quick third one from pairing with the second.
  return { ...springTo(zoom, target), lastTap: 0 };
}
