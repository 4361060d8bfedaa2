/** What a message leads to. */
export type MessagePresses = {
  onOpenImage: (address: string) => void;
  /** A person or community that a text names. */
  onOpenRef: (ref: string, name?: string) => void;
};
