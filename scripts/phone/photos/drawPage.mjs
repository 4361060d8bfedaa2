import { readFileSync } from 'node:fs';
import { isDrawing, isText, isWindow } from '../layout/layOut.mjs';

const fontFaces = ['Regular', 'Medium', 'SemiBold'].map((weight) => {
  const data = readFileSync(`assets/fonts/PlusJakartaSans-${weight}.ttf`).toString('base64');
  return `@font-face { font-family: PlusJakartaSans-${weight}; src: url(data:font/ttf;base64,${data}) }`;
});

/**
 * Draws the views of a simulated phone as a web page, in which each box and each line of text has a fixed place.
 * Pictures, icons and charts are grey.
 */
export function drawPage({ getRoots, getBox }) {
  const windows = [];
  const draw = (view) => {
    if (!isWindow(view)) return drawView(view, getBox(view), draw);
    windows.push(`<div>${view.children.map(draw).join('')}</div>`);
    return '';
  };
  const main = getRoots().map(draw).join('');
  return `<!doctype html><style>${fontFaces.join('\n')}
    body { margin: 0; overflow: hidden; font: 14px PlusJakartaSans-Regular }
    div, i, p { position: absolute; box-sizing: border-box; margin: 0 }
    div { isolation: isolate }
    i { inset: 0; border: 0 solid; border-radius: inherit; pointer-events: none }
    p { white-space: pre }
  </style>${main}${windows.join('')}`;
}

const escapeHtml = (text) => text.replace(/[&<>"]/g, (letter) => `&#${letter.charCodeAt(0)};`);
const points = (value) => (typeof value === 'number' ? `${value}px` : undefined);
const toCss = (style) =>
  Object.entries(style)
    .filter(([, value]) => value !== undefined && value !== null)
    .map(([name, value]) => `${name}:${value}`)
    .join(';');

/** The app sends colours as whole numbers: alpha, red, green, blue. */
function toColor(value) {
  if (typeof value !== 'number') return undefined;
  const [alpha, ...rest] = [24, 16, 8, 0].map((shift) => (value >>> shift) & 255);
  return `rgb(${rest.join(' ')} / ${alpha / 255})`;
}

function drawView(view, box, draw) {
  const { name, props, children } = view;
  if (props.display === 'none') return '';
  const isScrolled = name.endsWith('ScrollView');
  const corners = ['TopLeft', 'TopRight', 'BottomRight', 'BottomLeft'].map((corner) =>
    points(props[`border${corner}Radius`] ?? props.borderRadius ?? 0),
  );
  const style = toCss({
    ...toPlace(box),
    background: toColor(props.backgroundColor),
    'border-radius': corners.join(' '),
    opacity: props.opacity,
    'z-index': props.zIndex,
    transform: props.transform && toTransform(props.transform),
    overflow: isScrolled || props.overflow === 'hidden' ? 'hidden' : undefined,
  });
  let content = '';
  if (isText(view)) content = drawText(view, box);
  else if (isDrawing(view) || /Image|Progress/.test(name))
    content = '<i style="background:#8886"></i>';
  else content = children.map(draw).join('');
  if (box.scroll) {
    const { x, y } = box.scroll;
    content = `<div style="left:${-x}px;top:${-y}px;width:100%;height:100%">${content}</div>`;
  }
  const label = escapeHtml(props.accessibilityLabel ?? '');
  return `<div ${label && `aria-label="${label}"`} style="${style}">${content}${drawBorder(props)}</div>`;
}

const toPlace = ({ x, y, width, height }) => ({
  left: points(x),
  top: points(y),
  width: points(width),
  height: points(height),
});

function toTransform(steps) {
  if (!Array.isArray(steps)) return undefined;
  return steps
    .flatMap(Object.entries)
    .map(([name, value]) => {
      if (name === 'matrix') return `matrix3d(${value.join()})`;
      return `${name}(${name.startsWith('translate') ? points(value) : value})`;
    })
    .join(' ');
}

function drawBorder(props) {
  const sides = ['Top', 'Right', 'Bottom', 'Left'];
  const widths = sides.map((side) => props[`border${side}Width`] ?? props.borderWidth ?? 0);
  const colors = sides.map(
    (side) => toColor(props[`border${side}Color`] ?? props.borderColor) ?? 'black',
  );
  if (!widths.some(Boolean)) return '';
  return `<i style="border-width:${widths.map(points).join(' ')};border-color:${colors.join(' ')}"></i>`;
}

function drawText({ name, props }, { text, left, top, bottom, inner, height }) {
  const isField = name === 'AndroidTextInput';
  const isCentred = isField && props.textAlignVertical !== 'top';
  let y = top + (isCentred ? Math.max(0, (height - top - bottom - text.height) / 2) : 0);
  return text.lines
    .map((line) => {
      const style = toCss({
        ...toPlace({ x: left, y, width: inner, height: line.height }),
        'line-height': points(line.height),
        'text-align': props.textAlign,
        'font-family': text.base.fontFamily,
        'font-size': points(text.base.fontSize),
        overflow: line.isCut || isField ? 'hidden' : undefined,
        'text-overflow': line.isCut ? 'ellipsis' : undefined,
      });
      y += line.height;
      return `<p ${isField ? 'data-typed' : ''} style="${style}">${line.runs.map(drawRun).join('')}</p>`;
    })
    .join('');
}

function drawRun({ text, style, box }) {
  if (box) return `<span style="display:inline-block;width:${box.width}px"></span>`;
  const look = toCss({
    color: toColor(style.color),
    background: toColor(style.backgroundColor),
    'font-family': style.fontFamily,
    'font-size': points(style.fontSize),
    'font-variant-numeric': style.fontVariant && 'tabular-nums',
    'letter-spacing': points(style.letterSpacing),
    'text-decoration': style.textDecorationLine,
  });
  return `<span style="${look}">${escapeHtml(text)}</span>`;
}
