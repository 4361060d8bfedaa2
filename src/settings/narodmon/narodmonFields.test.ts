/*
 * Checks that device lists changed on both sides are joined, and that typed text, even with a
 * trailing comma, survives when nothing joins it.
 */
import { mergeNarodmon } from './narodmonFields';

test.each([
  ['1, 2', '1', '1, 3', '1, 2, 3'],
  ['1, 2,', '1', '1', '1, 2,'],
  ['1', '1', '1, 3', '1, 3'],
])('devices typed as "%s" over "%s", which became "%s"', (mine, base, theirs, devices) => {
  const toFields = (text: string) => ({ apiKey: '', devices: text });
  const merged = mergeNarodmon(toFields(mine), [toFields(base)], toFields(theirs));
  expect(merged.devices).toBe(devices);
});
