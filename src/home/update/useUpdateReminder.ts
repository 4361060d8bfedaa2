import { useEffect } from 'react';
import { create } from 'zustand';
import { logFailure } from '@/core/errors/localLog';
import { getDeviceItem, setDeviceItem } from '@/platform/store/deviceStore';

/** Belongs to the device, whoever is signed in. */
const HIDDEN_KEY = '@hide_update_banner';

const useStored = create<{ isOn?: boolean }>(() => ({}));

/** Whether the home screen offers new versions; unknown until the device has been read. */
export function useUpdateReminder() {
  const { isOn } = useStored();
  useEffect(() => {
    getDeviceItem(HIDDEN_KEY)
      .then((hidden) => useStored.setState({ isOn: hidden !== 'true' }))
      .catch((error: Error) => logFailure('Update reminder not read:', error));
  }, []);
  return {
    isOn,
    setOn(next: boolean) {
      useStored.setState({ isOn: next });
      setDeviceItem(HIDDEN_KEY, String(!next)).catch((error: Error) =>
        logFailure('Update reminder not kept:', error),
      );
    },
  };
}
