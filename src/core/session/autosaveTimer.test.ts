import { CanceledError } from 'axios';
import { createAutosaveTimer, flushPendingSaves } from './autosaveTimer';

test('before the user is signed out a failed save is tried once more, one of a former account isn’t', async () => {
  jest.spyOn(console, 'warn').mockImplementation();
  const [onFullPhone, ofFormerAccount] = [new Error('disk is full'), new CanceledError()].map(
    (error) => jest.fn().mockRejectedValue(error),
  ) as [jest.Mock, jest.Mock];
  await Promise.all(
    [onFullPhone, ofFormerAccount].map((save) => createAutosaveTimer(save).flush()),
  );
  await flushPendingSaves();
  expect(onFullPhone).toHaveBeenCalledTimes(2);
  expect(ofFormerAccount).toHaveBeenCalledTimes(1);
});
