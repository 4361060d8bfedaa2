import { api } from '@/core/api/api';
import { simulateBot } from './botRequests';

const hello = { text: 'Привет!', buttons: [{ label: 'Меню' }, { icon: 'new' }] };

test('a message or button of a newer service does not cost the rest of a test dialogue', async () => {
  const send = jest.spyOn(api, 'post');
  const reply = { state: 'menu', data: {}, effects: [] };
  send.mockResolvedValueOnce({ data: { ...reply, messages: [{ voice: 1 }, hello] } });
  expect((await simulateBot('1', {})).messages).toEqual([
    { ...hello, buttons: [{ label: 'Меню' }] },
  ]);
  send.mockResolvedValueOnce({ data: { ...reply, messages: [{ voice: 1 }] } });
  await expect(simulateBot('1', {})).rejects.toThrow('Unreadable reply');
});
