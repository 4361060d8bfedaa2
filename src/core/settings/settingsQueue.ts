import { runInAccountQueue } from '../session/runInAccountQueue';
import { SETTINGS_QUEUE } from './settings';

/** Counts the saves of this device: a late check does nothing after a newer one. */
let lastSaveNumber = 0;
export const getLastSaveNumber = () => lastSaveNumber;

/** Runs one change of the settings at a time. */
export function runInSettingsQueue<T>(act: () => Promise<T>): Promise<T> {
  lastSaveNumber += 1;
  return runInAccountQueue(SETTINGS_QUEUE, act);
}

/** Waits for the running saves, and holds back later ones until `release` is called. */
export function holdSaves(): { isHeld: Promise<void>; release: () => void } {
  let release = () => {};
  const released = new Promise<void>((resolve) => {
    release = resolve;
  });
  const isHeld = new Promise<void>((resolve, reject) => {
    runInSettingsQueue(() => {
      resolve();
      return released;
    }).catch(reject);
  });
  return { isHeld, release };
}
