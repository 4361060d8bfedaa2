import type { GarageEnv } from '@/garage/data/scope/garageEnv';
import type { GarageScope } from '@/garage/data/scope/garageScope';

/** What a team's garage can't do for now, and who can change that. */
export function garageCapabilityNotice(
  scope: GarageScope,
  { profileLoaded, canPublish, configured }: GarageEnv,
): string | null {
  if (scope.kind === 'personal' || !profileLoaded) return null;
  if (!canPublish) return 'У владельца не работает связь с ВКонтакте — напишите ему';
  return configured
    ? null
    : 'Владелец не настроил подпись и водяной знак для этой группы — записи выйдут без них';
}
