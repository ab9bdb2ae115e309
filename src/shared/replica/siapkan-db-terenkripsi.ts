import { failureText } from '@/shared/monitoring/log';
import { galatRuang } from '@/shared/util/penuh';

/** The platform functions that preparing the replica's key needs. */
export interface AlatDb {
  bacaKunci(): string | null;
  tulisKunci(kunci: string): void;
  buatKunci(): string;
  /** Throws when the file can't be read with this key; makes an empty file where there is none. */
  ujiBuka(kunci: string): void;
  hapusBerkas(kunci: string): void;
}

export interface DbTerenkripsi {
  kunci: string;
  /** It was made and stored just now. */
  kunciBaru: boolean;
  /** The old file was unreadable and is gone. */
  dipulihkan: boolean;
  /** Why it was unreadable. */
  alasan?: string;
}

const KUNCI_SAH = /^[0-9a-f]{64}$/;
/** A full phone can't open any database, not even to read it. That says nothing of the file. */
const penyimpananPenuh = (galat: string) => galatRuang(galat) || galat.includes('unable to open');

function bacaKunci(alat: AlatDb): string | null {
  try {
    return alat.bacaKunci();
  } catch {
    // The key store may fail once right after the phone has woken up.
  }
  try {
    return alat.bacaKunci();
  } catch {
    return null;
  }
}

/**
 * Everything in the file can be downloaded again: what can't be read is thrown away. Throws when that doesn't help. A file that
 * only a full phone keeps from opening stays, because somebody without a signal couldn't download it.
 */
export function siapkanDbTerenkripsi(alat: AlatDb): DbTerenkripsi {
  const tersimpan = bacaKunci(alat);
  const kunciBaru = !tersimpan || !KUNCI_SAH.test(tersimpan);
  const kunci = kunciBaru ? alat.buatKunci() : tersimpan;
  if (kunciBaru) alat.tulisKunci(kunci);
  try {
    alat.ujiBuka(kunci);
    return { kunci, kunciBaru, dipulihkan: false };
  } catch (failure) {
    if (penyimpananPenuh(String(failure))) return { kunci, kunciBaru, dipulihkan: false };
    alat.hapusBerkas(kunci);
    alat.ujiBuka(kunci);
    return { kunci, kunciBaru, dipulihkan: true, alasan: failureText(failure) };
  }
}
