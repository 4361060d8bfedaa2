import { type RunningService, startService } from '../startService';

/** A local service of the test file's own, which runs from its first test to its last. */
export function testService() {
  let running: RunningService | undefined;
  beforeAll(async () => {
    running = await startService();
  });
  afterAll(() => running?.close());
  return {
    get url() {
      return running?.url ?? '';
    },
  };
}
