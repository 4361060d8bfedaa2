/** Keeps the native views that the bundle renders as a tree, and simulates a user's touches and typing. */
export function createScreen({ tellProblem, onCommit }) {
  const roots = new Map();
  const listeners = [];
  const laidOut = new Set();
  /** The view that the app has sent the screen reader to. */
  let reader;
  const getBox = ({ name }) => [0, 0, 400, name === 'RCTScrollView' ? 700 : 60];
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
    for (const children of roots.values()) walk(children, (node) => all.push(node));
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

  function layOut() {
    for (const node of nodes()) {
      if (!node.props.onLayout || laidOut.has(node.tag)) continue;
      laidOut.add(node.tag);
      const [x, y, width, height] = getBox(node);
      send(node, 'topLayout', { layout: { x, y, width, height } });
    }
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
      onCommit();
      setTimeout(layOut);
    },
    dispatchCommand() {},
    sendAccessibilityEvent(node) {
      reader = node;
    },
    registerEventHandler: (listener) => listeners.push(listener),
    measure: (node, done) => done(...getBox(node), 0, 0),
    measureInWindow: (node, done) => done(...getBox(node)),
    measureLayout: (node, _ancestor, _fail, done) => done(...getBox(node)),
  };

  /** A clone of a node is of another moment: this is the one on the screen. */
  const getShown = ({ tag }) => nodes().find((node) => node.tag === tag);
  const dom = {
    getBoundingClientRect: getBox,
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

  return {
    fabric,
    dom,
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
    async press(label) {
      let node = await waitFor(label);
      while (node && !node.props.onClick) node = getParent(node);
      send(node, 'topClick');
    },
    /** What a screen reader does to a control that answers the touch itself, not the release. */
    async activate(label) {
      let node = await waitFor(label);
      while (node && !node.props.accessibilityActions) node = getParent(node);
      send(node, 'topAccessibilityAction', { actionName: 'activate' });
    },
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
