export interface Crypto {
  randomBytes: (length: number) => Uint8Array;
  sha256: (bytes: Uint8Array) => Promise<Uint8Array>;
}
