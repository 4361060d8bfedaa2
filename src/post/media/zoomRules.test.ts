/*
 * Plays gestures through the zoom functions without rendering anything. The helpers build touch
 * lists and run start, move and end in that order, each passing on the zoom state that the step
 * before returned. Times are plain numbers handed to `endTouch`, so the double tap needs no clock.
 */
import { endTouch, moveTouch, newZoom, startTouch, type Touch, type Zoom } from './zoomRules';

const window = { width: 400, height: 800 };
/**
 * Two fingers level with each other around `x`: a distance of 100 puts them at 150 and 250. Their
 * midpoint stays put while they spread, so a pinch changes the scale alone.
 */
const fingers = (distance: number, x = 200): Touch[] => [
  { pageX: x - distance / 2, pageY: 400 },
  { pageX: x + distance / 2, pageY: 400 },
];
const finger = (pageX: number): Touch[] => [{ pageX, pageY: 400 }];

function pinch(zoom: Zoom, from: number, to: number, at = 1000) {
  const moved = moveTouch(startTouch(zoom, fingers(from)), fingers(to), window);
  return endTouch(moved, 1, window, at);
}
const tap = (zoom: Zoom, at: number) => endTouch(startTouch(zoom, finger(200)), 0, window, at);

// The ratio of the distances is the scale: 110 / 100 = 1.1 springs back, 120 / 100 = 1.2 stays, 9
// is cut to 5, and 0.2 is raised to 1.
test.each([
  ['springs home from barely zoomed', 100, 110, 1],
  ['stays where it was let go', 100, 120, 1.2],
  ['ends at five times', 100, 900, 5],
  ['never shrinks', 100, 20, 1],
])('a pinch %s', (_, from, to, scale) => {
  expect(pinch(newZoom(), from, to).committed.scale).toBeCloseTo(scale);
});

test('a second pinch starts from where the first one ended', () => {
  expect(pinch(pinch(newZoom(), 100, 200), 100, 150).committed.scale).toBeCloseTo(3);
});

test('one finger moves the zoomed picture, no further than its edge', () => {
  const drag = (zoom: Zoom, by: number) =>
    moveTouch(startTouch(zoom, finger(200)), finger(200 + by), window).shown.x;
  expect(drag(newZoom(), 80)).toBe(0);
  const zoomed = pinch(newZoom(), 100, 200);
  expect(drag(zoomed, 80)).toBe(80);
  // The box is 368 wide, the area 400.
  expect(drag(zoomed, 900)).toBe((368 * 2 - 400) / 2);
});

test('two quick taps toggle the zoom, two slow ones do not', () => {
  const zoomed = tap(tap(newZoom(), 1000), 1250);
  expect(zoomed.shown).toEqual({ scale: 2.5, x: 0, y: 0 });
  // Three pixels still count as a resting finger, so this is the first tap of a pair.
  const shaky = moveTouch(startTouch(zoomed, finger(200)), finger(203), window);
  expect(tap(endTouch(shaky, 0, window, 2000), 2250).shown.scale).toBe(1);
  // Thirty pixels make a drag, which leaves no tap time behind; the tap at 2250 then stands alone
  // and the zoom stays.
  const dragged = moveTouch(startTouch(zoomed, finger(200)), finger(230), window);
  expect(tap(endTouch(dragged, 0, window, 2000), 2250).shown.scale).toBe(2.5);
  expect(tap(tap(newZoom(), 1000), 1350).shown.scale).toBe(1);
});
