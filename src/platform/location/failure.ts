export const NO_POSITION = 'Lokasi belum didapat. Pastikan lokasi di HP ini menyala, lalu coba lagi.';

/** How long one measurement may take. */
export const TIMEOUT_MS = 30_000;

/** For the user, whom a platform would answer in English. Its code stays readable in the log. */
export function failure(message: string, code: string): Error {
  return Object.assign(new Error(message), { name: code });
}
