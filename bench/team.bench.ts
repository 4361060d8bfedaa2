import { TOWN } from '../service/demo/communities';
import { connectedAccount } from '../service/demo/connectedAccount';
import { testAccount } from '../service/testing/testAccount';
import { testTeam } from '../service/testing/testTeam';
import { screenBench } from './benches';
import { garagePosts } from './garagePosts';

screenBench(
  'a team’s garage of 500: from its choice to its first rows',
  async (page) => {
    await page.goto('/');
    await page.getByRole('tab', { name: 'Гараж' }).click();
    const choice = page.getByRole('button', { name: /^Выбрать группу гаража/ });
    const group = (name: string) => page.getByRole('radio', { name, exact: true });
    // Back to his own, so that the team's posts aren't loaded after the restart.
    await choice.click();
    await group('Все').click();
    await page.reload();
    await page.getByRole('tab', { name: 'Гараж' }).click();
    await choice.click();
    const team = group('Город у моря, команда «Редакция»');
    await team.waitFor();
    // The sheet is still sliding up.
    await page.waitForTimeout(1500);
    const start = await page.evaluate(() => performance.now());
    await team.click();
    await page.getByRole('heading', { name: 'Без таймера' }).waitFor();
    return (await page.evaluate(() => performance.now())) - start;
  },
  {
    data: connectedAccount(),
    before: async (editor) => {
      const data = { ...connectedAccount(), garage: garagePosts(500) };
      await testTeam(await testAccount(editor.serviceUrl, { data }), editor, TOWN);
    },
  },
);
