import { Children, Fragment, isValidElement, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { AppGroup } from '@/ui/kit/AppGroup';
import { CheckRow } from '@/ui/kit/CheckRow';
import { SectionLabel } from '@/ui/kit/SectionLabel';
import { Spacing } from '@/ui/tokens';
import { TeamHint } from './TeamHint';
import { teamStyles } from './teamStyles';

type Props = {
  title?: string;
  /** Beside the title, such as a `CardRefreshAction`. */
  action?: ReactNode;
  /** Below the rows. */
  hint?: ReactNode;
  children?: ReactNode;
};

/** A card of rows below a title. Hints and check rows among them get the margins that other rows have themselves. */
export function TeamSection({ title, action, hint, children }: Props) {
  const rows = flatten(children);
  return (
    <View>
      {title && <SectionLabel action={action}>{title}</SectionLabel>}
      {rows.length > 0 && (
        <AppGroup>
          {rows.map((row) =>
            isValidElement(row) && (row.type === TeamHint || row.type === CheckRow) ? (
              <View key={row.key} style={row.type === CheckRow ? styles.check : teamStyles.row}>
                {row}
              </View>
            ) : (
              row
            ),
          )}
        </AppGroup>
      )}
      {typeof hint === 'string' ? <TeamHint style={teamStyles.hint}>{hint}</TeamHint> : hint}
    </View>
  );
}

const flatten = (children: ReactNode): ReactNode[] =>
  Children.toArray(children).flatMap((child) =>
    isValidElement<{ children?: ReactNode }>(child) && child.type === Fragment
      ? flatten(child.props.children)
      : [child],
  );

const styles = StyleSheet.create({ check: { marginHorizontal: Spacing.lg } });
