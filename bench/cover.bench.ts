import { createBlock, MAX_BLOCKS } from '@/cover/coverBlock';
import { TOWN } from '../service/demo/communities';
import { connectedAccount } from '../service/demo/connectedAccount';
import { screenBench } from './benches';
import { measureKeyPress } from './measureKeyPress';

const blocks = Array.from({ length: MAX_BLOCKS }, (_, index) => ({
  ...createBlock(index),
  text: `Текст ${index}`,
}));

screenBench(
  'a letter typed in one of nine texts of a cover',
  async (page) => {
    const field = page.getByLabel('Область 5: текст');
    if (!(await field.isVisible())) {
      await page.goto('/');
      await page.getByRole('button', { name: 'Обложка', exact: true }).click();
    }
    return measureKeyPress(page, field);
  },
  { data: { ...connectedAccount(), cover: { designs: { [TOWN]: { blocks, stickers: [] } } } } },
);
