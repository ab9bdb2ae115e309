/** A picture that can't be decoded: it is broken, or of a kind that this phone or browser doesn't know. */
export class UnreadablePictureError extends Error {
  override readonly name = 'UnreadablePictureError';
}

/** What a failed decoding is thrown as. One for want of memory says nothing about the picture. */
export function decodingFailure(cause: unknown): unknown {
  const message = cause instanceof Error ? cause.message : String(cause);
  return /memory|allocat/i.test(message) ? cause : new UnreadablePictureError(message, { cause });
}
