/** What the presses on the parts of a message open. */
export type MessagePresses = {
  onOpenImage: (address: string) => void;
  /** Opens a person or community that a text mentions. */
  onOpenRef: (ref: string, name?: string) => void;
};
