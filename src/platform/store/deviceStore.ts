/*
 * Keeps strings by key in AsyncStorage, one plain call each; a key that holds nothing reads as
 * null, and a failure rejects the returned promise.
 */
import AsyncStorage from '@react-native-async-storage/async-storage';

export function getDeviceItem(key: string): Promise<string | null> {
  return AsyncStorage.getItem(key);
}

export function setDeviceItem(key: string, value: string): Promise<void> {
  return AsyncStorage.setItem(key, value);
}

export function getDeviceKeys(): Promise<readonly string[]> {
  return AsyncStorage.getAllKeys();
}

export function deleteDeviceItem(key: string): Promise<void> {
  return AsyncStorage.removeItem(key);
}
