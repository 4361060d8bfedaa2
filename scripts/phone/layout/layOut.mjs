import Yoga, * as styles from 'yoga-layout';
import { breakText, SCALE } from './measureText.mjs';

const { Edge, Gutter, MeasureMode } = styles;
const config = Yoga.Config.create();
config.setErrata(styles.Errata.All);
config.setPointScaleFactor(SCALE);

/** By the name of a style, how Yoga is told its value. */
const setters = new Map();
const capitalize = (text) =>
  text.replace(/(^|-)(\w)/g, (_all, _dash, letter) => letter.toUpperCase());

const lengths = ['aspectRatio', 'flex', 'flexBasis', 'flexGrow', 'flexShrink', 'height', 'width'];
for (const name of [...lengths, 'maxHeight', 'maxWidth', 'minHeight', 'minWidth']) {
  setters.set(name, (node, value) => node[`set${capitalize(name)}`](value));
}
const choices = {
  alignContent: styles.Align,
  alignItems: styles.Align,
  alignSelf: styles.Align,
  display: styles.Display,
  flexDirection: styles.FlexDirection,
  flexWrap: styles.Wrap,
  justifyContent: styles.Justify,
  overflow: styles.Overflow,
  positionType: styles.PositionType,
};
for (const [name, values] of Object.entries(choices)) {
  setters.set(name.replace('Type', ''), (node, value) =>
    node[`set${capitalize(name)}`](values[capitalize(value)]),
  );
}
const gaps = { gap: Gutter.All, rowGap: Gutter.Row, columnGap: Gutter.Column };
for (const [name, gutter] of Object.entries(gaps)) {
  setters.set(name, (node, value) => node.setGap(gutter, value));
}
for (const side of ['All', 'Horizontal', 'Vertical', 'Left', 'Top', 'Right', 'Bottom']) {
  const edge = Edge[side];
  const name = side.replace('All', '');
  setters.set(`margin${name}`, (node, value) => node.setMargin(edge, value));
  setters.set(`padding${name}`, (node, value) => node.setPadding(edge, value));
  setters.set(`border${name}Width`, (node, value) => node.setBorder(edge, value));
  setters.set(name.toLowerCase() || 'inset', (node, value) => node.setPosition(edge, value));
}

/** The padding of a text field that sets none. */
const FIELD_PADDING = { Horizontal: 4, Top: 10, Bottom: 11 };

/**
 * Lays out native views as React Native does on Android: with its own engine, Yoga. Returns the box of each view by its
 * tag, relative to its parent (x, y) and to the display (pageX, pageY), and the lines of each text. `scrolled` has how
 * far each scroll view is scrolled.
 */
export function layOut(views, { display, scrolled }) {
  const { letters } = display;
  const boxes = new Map();
  const made = [];
  const root = Yoga.Node.create(config);
  root.setWidth(display.width);
  root.setHeight(display.height);
  for (const [index, view] of views.entries()) root.insertChild(create(view), index);
  root.calculateLayout(display.width, display.height);
  for (const { view, node, parent } of made) {
    const { left: x, top: y, width, height } = node.getComputedLayout();
    const outer = isWindow(view) ? undefined : boxes.get(parent?.tag);
    const moved = getMove(view.props.transform);
    const pageX = x + moved.x + (outer?.pageX ?? 0) - (outer?.scroll?.x ?? 0);
    const pageY = y + moved.y + (outer?.pageY ?? 0) - (outer?.scroll?.y ?? 0);
    const box = { x, y, width, height, pageX, pageY, scroll: scrolled.get(view.tag) };
    if (isText(view)) {
      const [left, top, right, bottom] = ['Left', 'Top', 'Right', 'Bottom'].map(
        (side) => node.getComputedPadding(Edge[side]) + node.getComputedBorder(Edge[side]),
      );
      const inner = width - left - right;
      const text = breakLines(view, letters, isOneLine(view) ? undefined : inner);
      Object.assign(box, { left, top, bottom, inner, text });
    }
    boxes.set(view.tag, box);
  }
  root.freeRecursive();
  return boxes;

  function create(view, parent) {
    const node = Yoga.Node.create(config);
    made.push({ view, node, parent });
    const { props } = view;
    for (const [prop, set] of setters) {
      // Anything else counts as not set, such as a flag of the same name.
      if (/number|string/.test(typeof props[prop])) set(node, props[prop]);
    }
    if (props.transform) node.setAlwaysFormsContainingBlock(true);
    if (isWindow(view)) {
      node.setPositionType(styles.PositionType.Absolute);
      node.setWidth(display.width);
      node.setHeight(display.height);
    }
    if (isText(view)) {
      const isField = view.name === 'AndroidTextInput';
      if (isField) padField(node, props);
      node.setMeasureFunc((width, widthMode, height, heightMode) => {
        const isEndless = widthMode === MeasureMode.Undefined || isOneLine(view);
        const text = breakLines(view, letters, isEndless ? undefined : width);
        return {
          width: fitInto(text.width, width, widthMode),
          height: fitInto(text.height, height, heightMode),
        };
      });
    } else if (!isDrawing(view)) {
      for (const [index, child] of view.children.entries()) {
        node.insertChild(create(child, view), index);
      }
    }
    return node;
  }
}

/** A modal stands in a window of its own. */
export const isWindow = ({ name }) => name === 'ModalHostView';
export const isText = ({ name }) => name === 'RCTText' || name === 'AndroidTextInput';
/** A field whose text scrolls sideways. */
const isOneLine = ({ name, props }) => name === 'AndroidTextInput' && !props.multiline;
/** An icon or a chart, whose parts aren't laid out. */
export const isDrawing = ({ name }) => name.startsWith('RNSVG');

function getMove(steps) {
  if (!Array.isArray(steps)) return { x: 0, y: 0 };
  const sum = (name) => steps.reduce((total, step) => total + (Number(step[name]) || 0), 0);
  return { x: sum('translateX'), y: sum('translateY') };
}

function fitInto(size, limit, mode) {
  if (mode === MeasureMode.Exactly) return limit;
  return mode === MeasureMode.AtMost ? Math.min(size, limit) : size;
}

function padField(node, props) {
  for (const [side, value] of Object.entries(FIELD_PADDING)) {
    const names = ['', side, side === 'Horizontal' ? 'Left' : 'Vertical'];
    if (names.every((name) => props[`padding${name}`] === undefined)) {
      node.setPadding(Edge[side], value);
    }
  }
}

function breakLines(view, letters, maxWidth) {
  const { numberOfLines, includeFontPadding, adjustsFontSizeToFit } = view.props;
  const text = breakText(getRuns(view, letters), {
    maxWidth,
    maxLines: numberOfLines,
    padded: includeFontPadding !== false,
    base: { ...view.props, ...enlarge(view.props, letters) },
  });
  const isTooLarge = adjustsFontSizeToFit && letters > 0.5 && text.lines.some(({ isCut }) => isCut);
  return isTooLarge ? breakLines(view, letters - 0.05, maxWidth) : text;
}

const INHERITED = ['color', 'fontFamily', 'fontSize', 'fontVariant', 'letterSpacing', 'lineHeight'];
INHERITED.push('allowFontScaling', 'android_hyphenationFrequency', 'maxFontSizeMultiplier');
INHERITED.push('textDecorationLine');

/** The text of a view as runs of one style each. A view inside a text takes the room that its style names. */
function getRuns({ name, props, children }, letters, outer = {}) {
  const inherited = Object.fromEntries(INHERITED.map((key) => [key, props[key] ?? outer[key]]));
  const { backgroundColor, placeholder = '', placeholderTextColor } = props;
  const style = { ...inherited, backgroundColor, ...enlarge(inherited, letters) };
  if (name === 'AndroidTextInput') {
    if (!props.text)
      return [{ text: placeholder, style: { ...style, color: placeholderTextColor } }];
    return [{ text: props.secureTextEntry ? '•'.repeat(props.text.length) : props.text, style }];
  }
  return children.flatMap((child) => {
    if (child.name === 'RCTVirtualText') return getRuns(child, letters, inherited);
    if (child.name === 'RCTRawText')
      return [{ text: hyphenate(child.props.text ?? '', style), style }];
    const { width = 0, height = 0 } = child.props;
    return [{ text: '', style, box: { width, height } }];
  });
}

/** The sizes that follow the font size in the phone's settings. */
function enlarge({ fontSize = 14, lineHeight, letterSpacing, ...style }, letters) {
  const most = style.maxFontSizeMultiplier || letters;
  const times = style.allowFontScaling === false ? 1 : Math.min(letters, most);
  return {
    fontSize: fontSize * times,
    lineHeight: lineHeight && lineHeight * times,
    letterSpacing: letterSpacing && letterSpacing * times,
  };
}

/** Android ignores soft hyphens unless the text asks for hyphenation. */
const hyphenate = (text, { android_hyphenationFrequency: frequency = 'none' }) =>
  frequency === 'none' ? text.replaceAll('\u00AD', '') : text;
