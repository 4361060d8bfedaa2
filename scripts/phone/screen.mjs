/** What the bundle draws, kept as a tree, with the touches and typing of a user. */
export function createScreen(tellProblem) {
  const roots = new Map();
  const listeners = [];
  const laidOut = new Set();
  const boxOf = ({ name }) => [0, 0, 400, name === 'RCTScrollView' ? 700 : 60];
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
  const parentOf = ({ tag }) =>
    nodes().find(({ children }) => children.some((child) => child.tag === tag));
  const textOf = ({ name, props, children }) =>
    name === 'RCTRawText' ? (props.text ?? '') : children.map(textOf).join('');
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
      const [x, y, width, height] = boxOf(node);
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
      setTimeout(layOut);
    },
    dispatchCommand() {},
    registerEventHandler: (listener) => listeners.push(listener),
    measure: (node, done) => done(...boxOf(node), 0, 0),
    measureInWindow: (node, done) => done(...boxOf(node)),
    measureLayout: (node, _ancestor, _fail, done) => done(...boxOf(node)),
  };

  const find = (label) =>
    nodes().findLast(
      (node) =>
        node.props.accessibilityLabel === label ||
        node.props.placeholder === label ||
        (node.name === 'RCTText' && textOf(node) === label),
    );

  async function waitFor(label, text) {
    const end = Date.now() + 60_000;
    for (;;) {
      const node = find(label);
      if (node && (!text || node.props.text === text)) return node;
      if (Date.now() > end) throw new Error(`"${label}" does not appear. On the screen: ${read()}`);
      await new Promise((resolve) => setTimeout(resolve, 20));
    }
  }

  const read = () =>
    nodes()
      .filter(({ name }) => name === 'RCTText')
      .map(textOf)
      .join(' | ');

  return {
    fabric,
    boxOf,
    waitFor,
    async type(label, text) {
      send(await waitFor(label), 'topChange', { text, eventCount: 1 });
      await waitFor(label, text);
    },
    /** Presses as a screen reader does: the control itself, not the text in it. */
    async press(label) {
      let node = await waitFor(label);
      while (node && !node.props.onClick) node = parentOf(node);
      send(node, 'topClick');
    },
    /** Presses so many times whatever is there, first what was pressed least and drawn last. */
    async pressAround(times) {
      const pressed = new Map();
      const nameOf = (node) => node.props.accessibilityLabel ?? textOf(node);
      const countOf = (node) => pressed.get(nameOf(node)) ?? 0;
      for (let left = times; left > 0; left--) {
        const [next] = nodes()
          .filter(({ props }) => props.onClick)
          .sort((one, other) => countOf(one) - countOf(other) || other.tag - one.tag);
        pressed.set(nameOf(next), countOf(next) + 1);
        send(next, 'topClick');
        await new Promise((resolve) => setTimeout(resolve, 20));
      }
    },
  };
}
