import { expect } from '@playwright/test';
import { TOWN } from '../../../../service/demo/communities';
import { findPostMenu, onWall } from '../../accountContent';
import type { Journey } from '../../Journey';

type Timer = { post_id: number; status: string };

export const journey: Journey = {
  data: () => onWall('Афиша', 'Каток'),
  open: async (user) => {
    await user.press('Стена');
    await user.press(findPostMenu(user, 'Каток'));
    await user.press(/^(Удалить по таймеру|Изменить таймер удаления)$/);
  },
  press: (user) => user.press(/^(Поставить|Сохранить)$/),
  done: async (user) => user.heard('Таймер удаления сохранен'),
  truth: async ({ account }) => {
    const path = `/vk/wall-delete-timers?group_id=${TOWN}`;
    const timers = await account.request<Timer[]>('GET', path);
    expect(timers.map(({ post_id, status }) => [post_id, status])).toEqual([[2, 'pending']]);
  },
};
