import { normalizeError } from '@/shared/api/client';

/** The action can't wait in the outbox, and the server can't be reached. */
export class OnlineRequiredError extends Error {
  override readonly name = 'OnlineRequiredError';

  constructor(message = 'Aksi ini butuh koneksi internet.') {
    super(message);
  }
}

export const BUTUH_KONEKSI = 'Aksi persetujuan butuh koneksi. Coba lagi saat sinyal tersedia.';

/** Turns a request that got no answer into `OnlineRequiredError`. A refusal of the server is passed on as it is. */
export async function harusOnline<Jawaban>(permintaan: Promise<Jawaban>, pesan = BUTUH_KONEKSI): Promise<Jawaban> {
  try {
    return await permintaan;
  } catch (failure) {
    throw normalizeError(failure).isNetworkError ? new OnlineRequiredError(pesan) : failure;
  }
}
