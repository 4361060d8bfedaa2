import { StyleSheet } from 'react-native';
import { FontFamily, FontSize, Radius, Spacing } from '@/ui/tokens';

/** The styles of cards and fields on settings pages, without colours. */
export const settingsStyles = StyleSheet.create({
  card: {
    borderRadius: Radius.md,
    marginHorizontal: Spacing.lg,
    marginBottom: Spacing.sm,
    paddingHorizontal: Spacing.lg,
    paddingVertical: Spacing.md,
  },
  cardContent: { gap: Spacing.sm },
  cardSubLabel: {
    fontSize: FontSize.xs,
    fontFamily: FontFamily.semibold,
    textTransform: 'uppercase',
    letterSpacing: 0.5,
    marginBottom: Spacing.sm,
  },
  cardHeader: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.sm,
    marginBottom: Spacing.sm,
  },
  cardHeaderTitle: { flex: 1, marginBottom: 0 },
  cardHeaderAction: { minWidth: 44, minHeight: 44 },
  cardActionLabel: { alignSelf: 'stretch', textAlign: 'center' },
  cardActionLabelBusy: { opacity: 0 },
  cardActionSpinner: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
  },
  cardDivider: { height: StyleSheet.hairlineWidth, marginVertical: Spacing.md },
  chipRowInCard: { flexDirection: 'row', flexWrap: 'wrap', gap: Spacing.sm },
  inputPad: { paddingHorizontal: Spacing.lg, paddingVertical: Spacing.sm },
  input: {
    borderRadius: Radius.sm,
    paddingHorizontal: Spacing.md,
    paddingVertical: Spacing.sm + 2,
    fontFamily: FontFamily.regular,
    fontSize: FontSize.lg,
  },
  inputFlex: { flex: 1 },
  inputWithPaste: { flexDirection: 'row', alignItems: 'center', gap: Spacing.sm },
  pasteBtn: {
    borderRadius: Radius.sm,
    paddingHorizontal: Spacing.sm + 2,
    paddingVertical: Spacing.sm,
    alignItems: 'center',
    justifyContent: 'center',
  },
  pasteBtnText: { fontSize: FontSize.xs, fontFamily: FontFamily.semibold },
  fieldLabel: { fontSize: FontSize.sm, fontFamily: FontFamily.medium, marginBottom: Spacing.xs },
  fieldHint: { fontSize: FontSize.xs, marginTop: Spacing.xs, lineHeight: 16 },
  hint: { fontSize: FontSize.xs, marginTop: Spacing.xs },
});
