import { isDeepEqual } from '@/core/isDeepEqual';
import type { SettingsBody } from '@/core/settings/settingsForm';
import type { Settings } from '@/records/settings/settings';
import { type Merge, mergeChanges, mergeListChanges } from '@/ui/form/mergeChanges';

/** The settings as the page edits them. */
export type NarodmonFields = {
  apiKey: string;
  /** The devices' numbers, separated by commas. */
  devices: string;
};

export const toNarodmonFields = (record: Settings | undefined): NarodmonFields => ({
  apiKey: record?.narodmon_api_key ?? '',
  devices: record?.narodmon_device_ids.join(', ') ?? '',
});

/** Devices that were added on two phones both stay. What is being typed stays as it is while nothing joins it. */
export const mergeNarodmon: Merge<NarodmonFields> = (mine, bases, theirs) => {
  const merged = mergeChanges(mine, bases, theirs);
  const toList = ({ devices }: NarodmonFields) => parseDevices(devices);
  const devices = mergeListChanges(toList(mine), bases.map(toList), toList(theirs));
  return isDeepEqual(devices, toList(merged)) ? merged : { ...merged, devices: devices.join(', ') };
};

export const toNarodmonBody = ({ apiKey, devices }: NarodmonFields): SettingsBody => ({
  narodmon_api_key: apiKey.trim(),
  narodmon_device_ids: parseDevices(devices),
});

/** The devices' numbers in a typed text, each once. Other words, such as a sensor's "S123", are left out. */
export function parseDevices(text: string): number[] {
  const ids = text.split(/[\s,]+/).map((word) => Number.parseInt(word, 10));
  return [...new Set(ids)].filter((id) => id > 0);
}
