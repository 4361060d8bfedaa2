/** A file the user chose; what the device did not report is missing. */
export type PickedFile = {
  uri: string;
  name?: string;
  mimeType?: string;
  /** Bytes. */
  size?: number;
  durationMs?: number;
};
