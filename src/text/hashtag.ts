/** A hashtag in a pattern. "#новости@gorod" is a community's own one: it leads to the posts on that wall. */
export const HASHTAG = String.raw`#[\p{L}\p{N}_]+(?:@\w+(?:\.\w+)*)?`;
