import * as Location from 'expo-location';

export type Position = { latitude: number; longitude: number };

/** The device's location; undefined when the user denies the permission. */
export async function getGeolocation(): Promise<Position | undefined> {
  const { granted } = await Location.requestForegroundPermissionsAsync();
  if (!granted) return undefined;
  const { coords } = await Location.getCurrentPositionAsync();
  return { latitude: coords.latitude, longitude: coords.longitude };
}
