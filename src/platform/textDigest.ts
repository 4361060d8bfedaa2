import { CryptoDigestAlgorithm, digestStringAsync } from 'expo-crypto';

/** Tells equal texts without keeping them. */
export function textDigest(text: string): Promise<string> {
  return digestStringAsync(CryptoDigestAlgorithm.SHA256, text);
}
