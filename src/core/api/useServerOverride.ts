import { useEffect, useState } from 'react';
import { onServerChanged } from './ownServer';
import { readServerOverride, type ServerOverride } from './serviceAddress';

/** The own server set on this device; undefined until it has been looked for. */
export function useServerOverride(): ServerOverride | undefined {
  const [stored, setStored] = useState<ServerOverride>();
  useEffect(() => {
    const read = () => void readServerOverride().then(setStored);
    read();
    return onServerChanged(read);
  }, []);
  return stored;
}
