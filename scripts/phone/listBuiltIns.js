// Not a module but a script whose value is this function: Hermes and Node run it alike.
(function listBuiltIns(global) {
  const found = [];
  const seen = new Set([global]);
  const queue = [{ path: '', owner: global }];
  const add = (path, owner) => {
    if (!owner || !/object|function/.test(typeof owner) || seen.has(owner)) return;
    seen.add(owner);
    queue.push({ path, owner });
  };

  // The nearest objects first, and in alphabetical order: so each has the same path in every engine.
  for (const { path, owner } of queue) {
    const properties = Reflect.ownKeys(owner).map((key) => ({
      owner,
      key,
      path: path + (typeof key === 'symbol' ? `[${key.description}]` : key),
    }));
    properties.sort((one, other) => (one.path < other.path ? -1 : 1));
    for (const property of properties) {
      if (typeof owner === 'function' && /\.(length|name|arguments|caller)$/.test(property.path)) {
        continue;
      }
      found.push(property);
      add(`${property.path}.`, Reflect.getOwnPropertyDescriptor(owner, property.key).value);
    }
    // Some objects can only be reached as the prototype of others, such as that of all typed arrays.
    if (owner === queue.at(-1).owner) {
      for (const one of queue.slice(1))
        add(`${one.path}[[Prototype]].`, Object.getPrototypeOf(one.owner));
    }
  }
  return found;
});
