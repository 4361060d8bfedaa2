import { useEffect, useState } from 'react';
import { onServerChanged } from './ownServer';
import { readServerOverride, type ServerOverride } from './serviceAddress';

/** The server that the user has set on this device; undefined until it has been read. */
export function useServerOverride(): ServerOverride | undefined {
  const [stored, setStored] = useState<ServerOverride>();
  useEffect(() => {
    const read = () => void readServerOverride().then(setStored);
    read();
    return onServerChanged(read);
  }, []);
  return stored;
}
