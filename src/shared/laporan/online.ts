import { normalizeError } from '@/shared/api/client';
import { UNKNOWN_ANSWER } from '@/shared/api/http';

/** The action can't wait in the outbox, and the server can't be reached. */
export class OnlineRequiredError extends Error {
  override readonly name = 'OnlineRequiredError';

  constructor(message = 'Aksi ini butuh koneksi internet.') {
    super(message);
  }
}

export const BUTUH_KONEKSI = 'Aksi persetujuan butuh koneksi. Coba lagi saat sinyal tersedia.';

/**
 * Turns a request that got no answer into `OnlineRequiredError`. A refusal of the server is passed on as it is. What somebody else has
 * answered, such as a server under maintenance, isn't called a lack of signal.
 */
export async function harusOnline<Jawaban>(permintaan: Promise<Jawaban>, pesan = BUTUH_KONEKSI): Promise<Jawaban> {
  try {
    return await permintaan;
  } catch (failure) {
    const { isNetworkError, message } = normalizeError(failure);
    if (!isNetworkError) throw failure;
    throw new OnlineRequiredError(message === UNKNOWN_ANSWER ? message : pesan);
  }
}
