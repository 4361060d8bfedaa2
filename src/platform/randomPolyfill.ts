import { getRandomValues } from 'expo-crypto';

// UUIDs are made with `crypto.getRandomValues`, which React Native's engine doesn't have.
globalThis.crypto ??= {} as Crypto;
globalThis.crypto.getRandomValues ??= getRandomValues as Crypto['getRandomValues'];
