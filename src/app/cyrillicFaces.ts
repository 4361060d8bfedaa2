/** On a phone the system's own face draws the letters that ours lacks. */
export async function loadCyrillicFaces() {}
