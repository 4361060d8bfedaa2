import type { Page } from '@playwright/test';
import { screenBench } from './benches';
import { measureKeyPress } from './measureKeyPress';
import { LONGEST_TEXT, prose } from './textSamples';

/** Opens the composer with the longest text and the most pictures that a post may have. */
async function openFullComposer(page: Page) {
  const field = page.getByLabel('Текст поста');
  if (await field.isVisible()) return field;
  await page.goto('/');
  await page.getByRole('tab', { name: 'Гараж' }).tap();
  await page.getByRole('button', { name: 'Создать запись' }).tap();
  const reply = await page.request.get('/uploads/drawn/town-1-600x400.svg');
  const drawing = await reply.text();
  const dialog = page.waitForEvent('filechooser');
  await page.getByRole('button', { name: 'Фото', exact: true }).tap();
  await (await dialog).setFiles(
    Array.from({ length: 10 }, (_, index) => ({
      name: `${index}.svg`,
      mimeType: 'image/svg+xml',
      buffer: Buffer.from(`${drawing}<!-- ${index} -->`),
    })),
  );
  await page.getByText('Загружено 10 из 10').waitFor({ timeout: 60_000 });
  await field.fill(prose(LONGEST_TEXT).slice(0, LONGEST_TEXT - 100));
  return field;
}

screenBench('open the composer, until its text can be typed', async (page) => {
  const create = page.getByRole('button', { name: 'Создать запись' });
  const back = page.getByRole('button', { name: 'Назад', exact: true });
  if (await back.isVisible()) await back.tap();
  if (!(await create.isVisible())) {
    await page.goto('/');
    await page.getByRole('tab', { name: 'Гараж' }).tap();
  }
  await create.waitFor();
  return create.evaluate(async (button: HTMLElement) => {
    const start = performance.now();
    button.click();
    do await new Promise((drawn) => requestAnimationFrame(drawn));
    while (!document.querySelector('[aria-label="Текст поста"]'));
    await new Promise((drawn) => requestAnimationFrame(drawn));
    return performance.now() - start;
  });
});

screenBench('a key press in a post of 16,384 characters and ten pictures', async (page) =>
  measureKeyPress(page, await openFullComposer(page)),
);

screenBench('the same with the reach forecast open', async (page) => {
  const field = await openFullComposer(page);
  const forecast = page.getByRole('button', { name: /^Прогноз охвата/, expanded: false });
  if (await forecast.isVisible()) await forecast.tap();
  await page.getByText('Советы по улучшению').waitFor();
  return measureKeyPress(page, field);
});
