import { Fragment } from 'react';
import { useSettings } from '@/core/settings/settings';
import { AppGroup } from '@/ui/kit/AppGroup';
import { AppRow } from '@/ui/kit/AppRow';
import { SectionLabel } from '@/ui/kit/SectionLabel';
import { ShortcutIcon } from './ShortcutIcon';
import { CATEGORIES, type ShortcutType, TYPES } from './shortcutTypes';

/** What a new shortcut is to do. */
export function ShortcutTypePicker({ onPick }: { onPick: (type: ShortcutType) => void }) {
  const { data: settings } = useSettings({ snapshot: true });
  const offered = TYPES.filter(({ requiresOrd }) => !requiresOrd || settings?.ord_enabled);
  return CATEGORIES.map(({ key, title }) => (
    <Fragment key={key}>
      <SectionLabel>{title}</SectionLabel>
      <AppGroup>
        {offered
          .filter(({ category }) => category === key)
          .map((type) => (
            <AppRow
              key={type.key}
              title={type.label}
              subtitle={type.description}
              left={<ShortcutIcon type={type.key} />}
              onPress={() => onPick(type)}
            />
          ))}
      </AppGroup>
    </Fragment>
  ));
}
