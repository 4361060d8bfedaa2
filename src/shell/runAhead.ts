/// <reference types="expo/types/metro-require" />

/** What a writer opens next. A module runs when it is first used, and a hundred at once keep a press waiting. */
const writing = require.context(
  '..',
  true,
  /^\.\/(composer|editor|post)\/(?!.*\.(test|stage)\.).*\.tsx?$/,
);

/** Runs them one by one while nothing else is to do. Returns how to stop. */
export function runAhead() {
  const paths = writing.keys();
  let next = requestIdleCallback(runOne);
  function runOne() {
    const path = paths.pop();
    if (path === undefined) return;
    writing(path);
    next = requestIdleCallback(runOne);
  }
  return () => cancelIdleCallback(next);
}
