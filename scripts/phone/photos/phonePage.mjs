/** As much of Playwright's `Page` as most ways to the photographed screens need, on a simulated phone of that width. */
export function createPhonePage(screen, width) {
  /** All views with a size in their order, and then what stands beside the display or is hidden from screen readers. */
  function list() {
    const views = [];
    const look = (view, isHidden) => {
      const { display, importantForAccessibility } = view.props;
      if (display === 'none') return;
      const hides = isHidden || importantForAccessibility === 'no-hide-descendants';
      const box = screen.getBox(view);
      const isBeside = box.pageX + box.width <= 0 || box.pageX >= width;
      const place = views.length + LAST * (Number(isBeside) + Number(hides));
      if (box.width * box.height > 0) views.push({ ...describe(view, hides), place });
      for (const child of view.children) look(child, hides);
    };
    for (const root of screen.getRoots()) look(root, false);
    return views.sort(byPlace);
  }

  function locate(find) {
    const where = (choose) => locate(() => choose(find()));
    const act = async (use) => {
      for (const end = Date.now() + 6000; Date.now() < end; await pause(100)) {
        const [view] = find();
        if (view) return use(view);
      }
      throw new Error('Not found on the phone');
    };
    return {
      find,
      first: () => where((views) => views.slice(0, 1)),
      last: () => where((views) => views.slice(-1)),
      nth: (place) => where((views) => views.slice(place, place + 1)),
      filter: ({ hasText = '' }) =>
        where((views) => views.filter(({ text }) => text.includes(hasText))),
      and: (other) =>
        where((views) => views.filter(({ tag }) => other.find().some((view) => view.tag === tag))),
      or: (other) => locate(() => [...find(), ...other.find()].sort(byPlace)),
      click: () => act(screen.touch),
      tap: () => act(screen.touch),
      fill: (text) => act((field) => screen.fill(field, text)),
      evaluate: (run) => act((view) => run({ scrollIntoView: () => screen.scrollTo(view) })),
    };
  }

  const getBy = (matches) => locate(() => list().filter(matches));
  return {
    getByRole: (role, { name = '', exact } = {}) =>
      getBy((view) => view.role === role && fits(view.title, name, exact)),
    getByLabel: (name, { exact } = {}) => getBy(({ label = '' }) => fits(label, name, exact)),
    getByPlaceholder: (name) => getBy(({ placeholder = '' }) => fits(placeholder, name)),
    getByText: (name, { exact } = {}) =>
      getBy((view) => view.name === 'RCTText' && fits(view.text, name, exact)),
    /** Always called for fields. */
    locator: () => getBy(({ name }) => name === 'AndroidTextInput'),
    mouse: { move() {}, wheel: screen.scrollDown },
    waitForTimeout: pause,
  };
}

const pause = (time) => new Promise((resolve) => setTimeout(resolve, time));

const byPlace = (one, other) => one.place - other.place;
/** More than there are views. */
const LAST = 1e6;

const getText = ({ props, children }) => props.text ?? children.map(getText).join('');
/** What a screen reader says. */
const getName = ({ props, children }) =>
  props.accessibilityLabel ?? props.text ?? children.map(getName).join('');
const spaced = (text) => text.replace(/\s+/g, ' ');

function describe(view, isHidden) {
  const { role, accessibilityRole, accessibilityLabel: label, placeholder } = view.props;
  const named = { header: 'heading', adjustable: 'slider' }[accessibilityRole] ?? accessibilityRole;
  return {
    ...view,
    role: isHidden ? undefined : (role ?? named),
    label,
    placeholder,
    text: spaced(getText(view)),
    title: spaced(getName(view)),
  };
}

function fits(text, wanted, exact = false) {
  if (wanted instanceof RegExp) return wanted.test(text);
  return exact ? text === wanted : text.toLowerCase().includes(wanted.toLowerCase());
}
