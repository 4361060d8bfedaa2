import { TOWN } from '../service/demo/communities';
import { connectedAccount, connectedGroups } from '../service/demo/connectedAccount';
import { screenBench } from './benches';
import { measureKeyPress } from './measureKeyPress';

// One fewer than the list holds: a full one takes no letter.
const stop_words = Array.from({ length: 199 }, (_, index) => ({ pattern: `слово${index}*` }));
const groups = connectedGroups().map((group) => ({ ...group, comment_guard: { stop_words } }));

screenBench(
  'a letter typed beside 199 stop words',
  async (page) => {
    const field = page.getByRole('textbox', { name: 'Стоп-слова' });
    if (!(await field.isVisible())) {
      await page.goto(`/?push=${JSON.stringify({ type: 'comment_guard', group_id: TOWN })}`);
    }
    return measureKeyPress(page, field);
  },
  { data: connectedAccount({ groups }) },
);
