import { useEffect } from 'react';
import { setNotifyErrorsEnabled } from '@/core/cache/sessionCache';
import { useSettings } from '@/core/settings/settings';

/** Switches the system notices about failed requests on or off, as the account has chosen. */
export function useErrorNotices() {
  const { data: settings } = useSettings({ snapshot: true });
  const isOn = settings?.notify_errors ?? true;
  useEffect(() => setNotifyErrorsEnabled(isOn), [isOn]);
}
