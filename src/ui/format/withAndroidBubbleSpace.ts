/** Adds a space, because Android cuts off the last letter of a text that exactly fills its bubble. */
export function withAndroidBubbleSpace(text: string): string {
  return `${text} `;
}
