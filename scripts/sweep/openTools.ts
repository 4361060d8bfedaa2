import { beginsWith } from '../../e2e/user';
import type { User } from './User';

/** Opens the settings page «Инструменты». The home page has a heading of that name, which `press` could take. */
export async function openTools(user: User) {
  await user.press('Ещё');
  await user.press(user.page.getByRole('button', { name: beginsWith('Инструменты') }));
}
