import { AxiosError, type AxiosRequestConfig } from 'axios';

/**
 * Sends a file with a time limit that counts only while nothing moves: on a slow line an upload may take as long as
 * it needs. `send` passes the given config on to its request.
 */
export async function withIdleTimeout<Reply>(
  limitMs: number,
  { signal, onUploadProgress, ...options }: AxiosRequestConfig,
  send: (config: AxiosRequestConfig) => Promise<Reply>,
): Promise<Reply> {
  const request = new AbortController();
  const abort = () => request.abort();
  let isStalled = false;
  let timer: ReturnType<typeof setTimeout> | undefined;
  function restart() {
    clearTimeout(timer);
    timer = setTimeout(() => {
      isStalled = true;
      abort();
    }, limitMs);
  }

  restart();
  signal?.addEventListener?.('abort', abort);
  if (signal?.aborted) abort();
  try {
    return await send({
      ...options,
      timeout: 0,
      signal: request.signal,
      onUploadProgress(event) {
        restart();
        onUploadProgress?.(event);
      },
    });
  } catch (error) {
    throw isStalled ? new AxiosError('Nothing moved', AxiosError.ETIMEDOUT) : error;
  } finally {
    clearTimeout(timer);
    signal?.removeEventListener?.('abort', abort);
  }
}
