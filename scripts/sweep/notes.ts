import type { Page } from '@playwright/test';

/** Whether the note is in the list and has left the field. */
export const isNoteSaved = async (page: Page, text: string) =>
  (await page
    .getByRole('button', { name: `Заметка: ${text}` })
    .first()
    .isVisible()) &&
  (await page
    .getByLabel('Текст заметки')
    .inputValue({ timeout: 500 })
    .catch(() => '…')) === '';
