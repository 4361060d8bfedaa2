import { isDeepStrictEqual } from 'node:util';
import { layOut } from './layout/layOut.mjs';

/** Further than anything can be scrolled. */
const END = Number.MAX_SAFE_INTEGER;
const NOWHERE = { x: 0, y: 0, width: 0, height: 0, pageX: 0, pageY: 0 };

/** Keeps the native views that the bundle renders as a tree, lays them out, and simulates a user's touches and typing. */
export function createScreen({ tellProblem, onCommit, display }) {
  const roots = new Map();
  const listeners = [];
  // By the tag of a view: the styles that animations have set, how far it is scrolled, and the box that it was told.
  const animated = new Map();
  const scrolled = new Map();
  const told = new Map();
  /** The views as they are now, and their boxes. Both are made anew after a change. */
  let shown;
  let boxes;
  /** The view that the app has sent the screen reader to. */
  let reader;

  function change() {
    shown = undefined;
    boxes = undefined;
    setTimeout(tellLayout);
  }
  const withMotion = (node) => ({
    ...node,
    props: { ...node.props, ...animated.get(node.tag) },
    children: node.children.map(withMotion),
  });
  const getRoots = () => {
    shown ??= [...roots.values()].flat().map(withMotion);
    return shown;
  };
  const getBox = ({ tag }) => {
    boxes ??= layOut(getRoots(), { display, scrolled });
    return boxes.get(tag) ?? NOWHERE;
  };
  const getPlace = (node) => {
    const { pageX, pageY, width, height } = getBox(node);
    return [pageX, pageY, width, height];
  };
  const copy = (node, changes) => ({ ...node, ...changes });
  const merged = (node, props) => ({ ...node.props, ...props });

  const walk = (nodes, visit) => {
    for (const node of nodes) {
      visit(node);
      walk(node.children, visit);
    }
  };
  const nodes = () => {
    const all = [];
    walk(getRoots(), (node) => all.push(node));
    return all;
  };
  const getParent = ({ tag }) =>
    nodes().find(({ children }) => children.some((child) => child.tag === tag));
  const getText = ({ name, props, children }) =>
    name === 'RCTRawText' ? (props.text ?? '') : children.map(getText).join('');
  const send = (node, type, payload) => {
    for (const listener of listeners) listener(node.handle, type, { target: node.tag, ...payload });
  };

  function append(parent, child) {
    if (child.name === 'RCTRawText' && !/Text$/.test(parent.name)) {
      tellProblem(`Text outside <Text>: ${JSON.stringify(child.props.text)}`);
    }
    parent.children = [...parent.children, child];
    return parent;
  }

  function tellLayout() {
    for (const node of nodes()) {
      const { x, y, width, height } = getBox(node);
      const layout = { x, y, width, height };
      if (isDeepStrictEqual(told.get(node.tag), layout)) continue;
      told.set(node.tag, layout);
      // Yoga ignores the aspect ratio of what stretches in a row that wraps: a photo is a strip then.
      const { aspectRatio } = node.props;
      if (Math.abs(width / height / aspectRatio - 1) > 0.1) {
        const size = `${Math.round(width)} x ${Math.round(height)}`;
        tellProblem(`"${getName(node)}" is ${size}, not in its aspect ratio ${aspectRatio}`);
      }
      if (node.props.onLayout) send(node, 'topLayout', { layout });
    }
  }

  function scroll(node, to) {
    const { width, height } = getBox(node);
    const content = getBox(node.children[0]);
    const limit = (wanted, most) => Math.max(0, Math.min(wanted, most));
    const offset = {
      x: limit(to.x, content.width - width),
      y: limit(to.y, content.height - height),
    };
    scrolled.set(node.tag, offset);
    boxes = undefined;
    send(node, 'topScroll', {
      contentOffset: offset,
      contentSize: { width: content.width, height: content.height },
      layoutMeasurement: { width, height },
      zoomScale: 1,
    });
  }

  const fabric = {
    createNode: (tag, name, _root, props, handle) => ({
      tag,
      name,
      handle,
      props: { ...props },
      children: [],
    }),
    cloneNode: (node) => copy(node),
    cloneNodeWithNewChildren: (node, children = []) => copy(node, { children }),
    cloneNodeWithNewProps: (node, props) => copy(node, { props: merged(node, props) }),
    cloneNodeWithNewChildrenAndProps: (node, ...rest) => {
      const children = rest.find(Array.isArray) ?? [];
      const props = rest.find((part) => !Array.isArray(part));
      return copy(node, { children, props: merged(node, props) });
    },
    createChildSet: () => [],
    appendChild: append,
    appendChildToSet: (set, child) => set.push(child),
    completeRoot(root, children) {
      roots.set(root, children);
      change();
      onCommit();
    },
    dispatchCommand(node, name, [x, y] = []) {
      const view = getShown(node);
      if (!view?.name.endsWith('ScrollView')) return;
      if (name === 'scrollTo') scroll(view, { x, y });
      if (name === 'scrollToEnd') scroll(view, { x: 0, y: END });
    },
    sendAccessibilityEvent(node) {
      reader = node;
    },
    registerEventHandler: (listener) => listeners.push(listener),
  };

  /** A clone of a node is of another moment: this is the one on the screen. */
  const getShown = ({ tag }) => nodes().find((node) => node.tag === tag);
  const dom = {
    measure(node, done) {
      const { x, y, width, height, pageX, pageY } = getBox(node);
      done(x, y, width, height, pageX, pageY);
    },
    measureInWindow: (node, done) => done(...getPlace(node)),
    measureLayout(node, ancestor, _fail, done) {
      const [x, y, width, height] = getPlace(node);
      const [left, top] = getPlace(ancestor);
      done(x - left, y - top, width, height);
    },
    getBoundingClientRect: getPlace,
    getParentNode: (node) => getParent(node)?.handle,
    getChildNodes: (node) => getShown(node)?.children.map(({ handle }) => handle) ?? [],
    getTagName: ({ name }) => (name === 'RCTText' ? 'RN:Paragraph' : name),
    getTextContent: (node) => getText(getShown(node) ?? node),
    isConnected: (node) => getShown(node) !== undefined,
  };

  const getName = (node) => node.props.accessibilityLabel ?? getText(node);
  const find = (label) =>
    nodes().findLast(
      (node) =>
        node.props.accessibilityLabel === label ||
        node.props.placeholder === label ||
        (node.name === 'RCTText' && getText(node) === label),
    );

  async function waitFor(label, text, findNode = find) {
    const end = Date.now() + 60_000;
    for (;;) {
      const node = findNode(label);
      if (node && (!text || node.props.text === text)) return node;
      if (Date.now() > end) throw new Error(`"${label}" does not appear. On the screen: ${read()}`);
      await new Promise((resolve) => setTimeout(resolve, 20));
    }
  }

  const read = () =>
    nodes()
      .filter(({ name }) => name === 'RCTText')
      .map(getText)
      .join(' | ');

  const touch = (node) => {
    let control = getShown(node);
    while (control && !control.props.onClick && !control.props.accessibilityActions) {
      control = getParent(control);
    }
    // Some controls answer the touch itself, not the release.
    const answers = control?.props.accessibilityActions?.some(({ name }) => name === 'activate');
    if (answers) send(control, 'topAccessibilityAction', { actionName: 'activate' });
    else send(control, 'topClick');
  };

  return {
    fabric,
    dom,
    animate({ tag }, style) {
      animated.set(tag, { ...animated.get(tag), ...style });
      change();
    },
    getRoots,
    getBox,
    touch,
    fill: (node, text) => send(node, 'topChange', { text, eventCount: 1 }),
    /** Scrolls this view into the middle. */
    scrollTo(node) {
      let area = getShown(node);
      while (area.name !== 'RCTScrollView') area = getParent(area);
      const [inner, outer] = [getBox(node), getBox(area)];
      const distance = inner.pageY + inner.height / 2 - outer.pageY - outer.height / 2;
      scroll(area, { x: 0, y: (outer.scroll?.y ?? 0) + distance });
    },
    /** Scrolls what stands in front to its end, which loads more on the way. */
    async scrollDown() {
      for (let times = 0; times < 5; times++) {
        const area = nodes().findLast((node) => {
          const { pageX, pageY, width, height } = getBox(node);
          const isSeen = pageX >= 0 && pageX < display.width && pageY < display.height && width > 0;
          return (
            node.name === 'RCTScrollView' && isSeen && getBox(node.children[0]).height > height + 1
          );
        });
        if (area) scroll(area, { x: 0, y: END });
        await new Promise((resolve) => setTimeout(resolve, 200));
      }
    },
    find,
    waitFor,
    waitForReader: (label) =>
      waitFor(label, undefined, () =>
        reader?.props.accessible && getName(reader) === label ? reader : null,
      ),
    async type(label, text) {
      send(await waitFor(label), 'topChange', { text, eventCount: 1 });
      await waitFor(label, text);
    },
    /** Presses the control with this label or text. */
    press: async (label) => touch(await waitFor(label)),
    /** Presses `times` controls, each time the one pressed least often so far, and of those the newest. */
    async pressAround(times) {
      const pressed = new Map();
      const getCount = (node) => pressed.get(getName(node)) ?? 0;
      for (let left = times; left > 0; left--) {
        const [next] = nodes()
          .filter(({ props }) => props.onClick)
          .sort((one, other) => getCount(one) - getCount(other) || other.tag - one.tag);
        pressed.set(getName(next), getCount(next) + 1);
        send(next, 'topClick');
        await new Promise((resolve) => setTimeout(resolve, 20));
      }
    },
  };
}
