import { getRandomValues } from 'expo-crypto';

// Identifiers draw their random bytes from the global source, which the phone's engine lacks.
globalThis.crypto ??= {} as Crypto;
globalThis.crypto.getRandomValues ??= getRandomValues as Crypto['getRandomValues'];
