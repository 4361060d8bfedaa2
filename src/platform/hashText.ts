import { CryptoDigestAlgorithm, digestStringAsync } from 'expo-crypto';

/** A hash, to recognise an equal text without storing it. */
export function hashText(text: string): Promise<string> {
  return digestStringAsync(CryptoDigestAlgorithm.SHA256, text);
}
