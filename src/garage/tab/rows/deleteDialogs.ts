/**
 * Builds the titles and messages for confirming a deletion; with the trash turned off, both parts
 * of the dialog say that it is final.
 */
const consequence = (trashEnabled: boolean) =>
  trashEnabled ? 'Записи уйдут в корзину.' : 'Корзина отключена. Действие необратимо.';

export const deleteSelectedDialog = (count: number, trashEnabled: boolean) => ({
  title: `Удалить выбранные (${count})${trashEnabled ? '' : ' навсегда'}?`,
  message: consequence(trashEnabled),
});

export const deleteAllDialog = (count: number, trashEnabled: boolean) => ({
  title: `Удалить все (${count})${trashEnabled ? '' : ' из секции навсегда'}?`,
  message: consequence(trashEnabled),
});
