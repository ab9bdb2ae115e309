/** SHA-256: bytes in, 32 bytes out. */
export type Digest = (bytes: Uint8Array) => Promise<Uint8Array>;

const HMAC_BLOCK_BYTES = 64;
const DIGEST_BYTES = 32;

function joined(first: Uint8Array, second: Uint8Array): Uint8Array {
  const bytes = new Uint8Array(first.length + second.length);
  bytes.set(first);
  bytes.set(second, first.length);
  return bytes;
}

/** HMAC (RFC 2104) under one key, whose pads are made once and serve all messages. */
async function prepareHmac(digest: Digest, key: Uint8Array): Promise<Digest> {
  const block = new Uint8Array(HMAC_BLOCK_BYTES);
  block.set(key.length > HMAC_BLOCK_BYTES ? await digest(key) : key);
  const innerPad = block.map((byte) => byte ^ 0x36);
  const outerPad = block.map((byte) => byte ^ 0x5c);
  return async (message) => digest(joined(outerPad, await digest(joined(innerPad, message))));
}

function requirePositiveInteger(name: string, value: number): void {
  if (!Number.isInteger(value) || value < 1) throw new RangeError(`pbkdf2: ${name} harus bilangan bulat >= 1`);
}

/** PBKDF2 (RFC 8018) with HMAC-SHA-256. */
export async function pbkdf2Sha256(
  digest: Digest,
  password: Uint8Array,
  salt: Uint8Array,
  iterations: number,
  dkLen = DIGEST_BYTES,
): Promise<Uint8Array> {
  requirePositiveInteger('iterations', iterations);
  requirePositiveInteger('dkLen', dkLen);

  const hmac = await prepareHmac(digest, password);
  const blockCount = Math.ceil(dkLen / DIGEST_BYTES);
  const derived = new Uint8Array(blockCount * DIGEST_BYTES);
  for (let block = 0; block < blockCount; block++) {
    const index = new Uint8Array(4);
    new DataView(index.buffer).setUint32(0, block + 1);
    let round = await hmac(joined(salt, index));
    const sum = Uint8Array.from(round);
    for (let done = 1; done < iterations; done++) {
      round = await hmac(round);
      for (let i = 0; i < DIGEST_BYTES; i++) sum[i]! ^= round[i]!;
    }
    derived.set(sum, block * DIGEST_BYTES);
  }
  return derived.slice(0, dkLen);
}

/**
 * Unlike TextEncoder this keeps lone surrogates apart, three bytes each, instead of replacing them all by one and the
 * same character: two passwords that differ stay different.
 */
export function utf8Bytes(text: string): Uint8Array {
  const bytes: number[] = [];
  const tail = (code: number, shift: number) => 0x80 | ((code >> shift) & 0x3f);
  for (const character of text) {
    const code = character.codePointAt(0)!;
    if (code < 0x80) bytes.push(code);
    else if (code < 0x800) bytes.push(0xc0 | (code >> 6), tail(code, 0));
    else if (code < 0x10000) bytes.push(0xe0 | (code >> 12), tail(code, 6), tail(code, 0));
    else bytes.push(0xf0 | (code >> 18), tail(code, 12), tail(code, 6), tail(code, 0));
  }
  return Uint8Array.from(bytes);
}

/** Compares in constant time, so that timing doesn't reveal how much matched. */
export function timingSafeEqualHex(a: string, b: string): boolean {
  if (a.length !== b.length) return false;
  let difference = 0;
  for (let i = 0; i < a.length; i++) difference |= a.charCodeAt(i) ^ b.charCodeAt(i);
  return difference === 0;
}
