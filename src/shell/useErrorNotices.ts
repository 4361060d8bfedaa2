import { useEffect } from 'react';
import { setNotifyErrorsEnabled } from '@/core/cache/sessionCache';
import { useSettings } from '@/core/settings/settings';

/**
 * Switches the system notices about failed requests on or off, as the account has chosen, until the form of the
 * settings is there, which does it from then on.
 */
export function useErrorNotices(hasForm: boolean) {
  const { data: settings } = useSettings({ snapshot: true });
  const isOn = settings?.notify_errors ?? true;
  useEffect(() => {
    if (!hasForm) setNotifyErrorsEnabled(isOn);
  }, [hasForm, isOn]);
}
