export interface Crypto {
  randomBytes: (length: number) => Uint8Array;
  sha256: (bytes: Uint8Array) => Promise<Uint8Array>;
  /** The 32 bytes of PBKDF2 with HMAC-SHA-256, in one call. Absent where the platform can't do that. */
  pbkdf2Sha256?: (password: Uint8Array, salt: Uint8Array, iterations: number) => Promise<Uint8Array>;
}
