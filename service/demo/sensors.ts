/** The devices of the Narodmon network, with their sensors. */
export const narodmonDevices: Record<number, Sensor[]> = {
  12345: [
    { id: 51001, name: 'Температура воды', type: 1, value: 6.4, unit: '°C' },
    { id: 51002, name: 'Температура воздуха', type: 1, value: 3.8, unit: '°C' },
    { id: 51003, name: 'Ветер у пирса', type: 4, value: 7, unit: 'м/с' },
  ],
  67890: [{ id: 52001, name: '', type: 2, value: null, unit: '%' }],
};

export type Sensor = {
  id: number;
  name: string;
  type: number;
  /**
   * Null means there is no reading, as with sensor 52001 above, so check for it before
   * calculating; 0 is a real value, not a missing one.
   */
  value: number | null;
  unit: string;
};
