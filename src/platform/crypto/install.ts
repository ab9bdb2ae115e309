import { getRandomValues } from 'expo-crypto';

// The phone's script engine has no random source, and the package `uuid` looks for this one.
globalThis.crypto ??= { getRandomValues } as typeof globalThis.crypto;
