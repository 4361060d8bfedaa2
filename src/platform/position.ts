import * as Location from 'expo-location';

export type Position = { latitude: number; longitude: number };

/** Where the device is; nothing when the user doesn't allow the question. */
export async function readPosition(): Promise<Position | undefined> {
  const { granted } = await Location.requestForegroundPermissionsAsync();
  if (!granted) return undefined;
  const { coords } = await Location.getCurrentPositionAsync();
  return { latitude: coords.latitude, longitude: coords.longitude };
}
