import { samakan } from './saring';

/** The parts of a substation, in the order in which they are listed everywhere. */
export const KOMPONEN_GARDU = ['GARDU', 'FCO', 'ARRESTER', 'TRAFO', 'PHBTR'] as const;
export type KomponenGardu = (typeof KOMPONEN_GARDU)[number];

interface JenisTemuan {
  readonly komponen?: unknown;
  readonly kategori?: unknown;
  readonly jenis?: unknown;
}

export function kodeKomponenSah(nilai: unknown): nilai is KomponenGardu {
  return KOMPONEN_GARDU.some((kode) => kode === nilai);
}

/** The part that a kind of finding belongs to: the one it names, else the one that follows from its category. */
export function komponenMaster(baris: JenisTemuan): KomponenGardu | null {
  if (kodeKomponenSah(baris.komponen)) return baris.komponen;
  const kategori = samakan(baris.kategori);
  const jenis = samakan(baris.jenis);
  if (kategori.startsWith('proteksi')) return jenis.includes('arrester') ? 'ARRESTER' : 'FCO';
  if (kategori.startsWith('kabel')) return jenis.includes('jumper tm') ? 'FCO' : 'PHBTR';
  if (kategori === 'trafo') return 'TRAFO';
  if (kategori.replace(/[\s-]/g, '') === 'phbtr') return 'PHBTR';
  return /^(konstruksi|lingkungan|pembumian|khusus$)/.test(kategori) ? 'GARDU' : null;
}

/** A kind that belongs to no part fits every part. */
export function masterUntukKomponen(baris: JenisTemuan, komponen: KomponenGardu): boolean {
  return [komponen, null].includes(komponenMaster(baris));
}
