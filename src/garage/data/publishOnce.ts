import { CanceledError } from 'axios';

const running = new Set<string>();

/** A second press while the item is being published publishes nothing. */
export async function publishOnce<T>(id: string, publish: () => Promise<T>): Promise<T> {
  if (running.has(id)) throw new CanceledError('Already being published');
  running.add(id);
  try {
    return await publish();
  } finally {
    running.delete(id);
  }
}
