/** A file that the user has chosen, with what the device tells about it. */
export type PickedFile = {
  uri: string;
  name?: string;
  mimeType?: string;
  /** Bytes. */
  size?: number;
  durationMs?: number;
};
