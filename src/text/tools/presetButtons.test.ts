/*
 * Checks that the list of script actions and the buttons stay in step, and that the helpers for
 * hiding buttons and switching their appearance treat missing settings and duplicates as expected.
 */
import {
  PRESET_BUTTONS,
  SCRIPT_ACTIONS,
  toggleAppearance,
  toggleHiddenPreset,
  visibleCustomButtons,
  visiblePresets,
} from './presetButtons';

test('every script has a button', () => {
  const actions = PRESET_BUTTONS.filter(({ kind }) => kind === 'script').map((p) => p.action);
  expect(actions.toSorted()).toEqual(SCRIPT_ACTIONS.toSorted());
});

test('buttons can be hidden and shown again', () => {
  expect(toggleHiddenPreset(undefined, 'hook')).toEqual(['hook']);
  expect(toggleHiddenPreset(['hook', 'clean', 'hook'], 'hook')).toEqual(['clean']);
  expect(visiblePresets(['hook'])).toHaveLength(PRESET_BUTTONS.length - 1);
  // The button without `enabled` has to stay visible, because only an explicit false hides one.
  const buttons = [{ enabled: false }, { label: 'Шутка' }, { enabled: true }];
  expect(visibleCustomButtons(buttons)).toEqual([{ label: 'Шутка' }, { enabled: true }]);
});

test('a button keeps its label or its icon', () => {
  expect(toggleAppearance({ showLabel: true, showIcon: false }, 'showLabel', false)).toBeNull();
  expect(toggleAppearance({ showLabel: true, showIcon: true }, 'showLabel', false)).toEqual({
    showLabel: false,
    showIcon: true,
  });
});
