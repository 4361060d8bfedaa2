import { AppText } from '@/ui/kit/AppText';

/** The word at the right end of a row, such as "Редактор". */
export const TeamRowDetail = ({ label }: { label: string }) => (
  <AppText variant="note" tone="sub">
    {label}
  </AppText>
);
