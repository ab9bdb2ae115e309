import {
  bacaPengukuran,
  GRUP_FOTO_ALAT,
  type AlatTier2,
  type PengukuranTier2,
} from '@/features/inspeksi-rutin/aturan/ukur';
import { KOMPONEN_GARDU, kodeKomponenSah, type KomponenGardu } from '@/shared/master/komponen';
import { isPlainObject } from '@/shared/util/json';
import { teksAtauNull } from '@/shared/util/nilai';

type PerKomponen<Isi> = Readonly<Record<KomponenGardu, Isi>>;

export const LABEL_KOMPONEN: PerKomponen<string> = {
  GARDU: 'Gardu',
  FCO: 'FCO',
  ARRESTER: 'Arrester',
  TRAFO: 'Trafo',
  PHBTR: 'PHB-TR',
};

/** What an inspector looks at. */
export const PERIKSA_KOMPONEN: PerKomponen<string> = {
  GARDU: 'tiang/bangunan, traves, dudukan trafo, pagar, rambu, pembumian, akses, pohon, sarang hewan',
  FCO: 'body & isolator, fuse link, jumper TM, hotspot',
  ARRESTER: 'body, kabel grounding LA, hotspot',
  TRAFO: 'minyak, bushing, body, silica gel, bunyi, suhu, nameplate',
  PHBTR: 'panel & kunci, fuse NH, busbar, terminal, kabel opstyg TR',
};

const KEDUA_ALAT = ['THERMOVISION', 'PD'] as const;

/** The instruments that may measure a component. */
export const ALAT_PER_KOMPONEN: PerKomponen<readonly AlatTier2[]> = {
  GARDU: KEDUA_ALAT,
  FCO: KEDUA_ALAT,
  ARRESTER: KEDUA_ALAT,
  TRAFO: KEDUA_ALAT,
  PHBTR: ['THERMOVISION'],
};

/** What a component was found to be. "TIDAK_ADA" means that the substation has no such component. */
const KONDISI = ['BAIK', 'TEMUAN', 'TIDAK_ADA'] as const;
export type KondisiKomponen = (typeof KONDISI)[number];

export const LABEL_KONDISI_KOMPONEN: Readonly<Record<KondisiKomponen, string>> = {
  BAIK: 'Baik',
  TEMUAN: 'Temuan',
  TIDAK_ADA: 'Tidak ada',
};

export interface KomponenHasil {
  komponen: KomponenGardu;
  kondisi: KondisiKomponen;
  fotoUrl: string | null;
  pengukuran: PengukuranTier2[] | null;
  keterangan: string | null;
}

/** The marks alone, as rows of a list carry them. */
export type StatusKomponen = Partial<Record<KomponenGardu, KondisiKomponen>>;

const kondisiSah = (nilai: unknown): nilai is KondisiKomponen => KONDISI.some((kondisi) => kondisi === nilai);

/** The results in the catalogue's order. Null for a record from before there was a checklist. */
export function bacaKomponenHasil(nilai: unknown): KomponenHasil[] | null {
  if (!Array.isArray(nilai)) return null;
  const hasil = new Map<KomponenGardu, KomponenHasil>();
  for (const entri of nilai.filter(isPlainObject)) {
    const { komponen, kondisi, fotoUrl, pengukuran, keterangan } = entri;
    if (!kodeKomponenSah(komponen) || !kondisiSah(kondisi)) continue;
    hasil.set(komponen, {
      komponen,
      kondisi,
      fotoUrl: teksAtauNull(fotoUrl) || null,
      pengukuran: bacaPengukuran(pengukuran),
      keterangan: teksAtauNull(keterangan),
    });
  }
  return KOMPONEN_GARDU.flatMap((kode) => hasil.get(kode) ?? []);
}

/** Reads the marks from a list of results or from a map. Null when there is neither. */
export function petaStatusKomponen(nilai: unknown): StatusKomponen | null {
  const peta: StatusKomponen = {};
  if (Array.isArray(nilai)) {
    for (const { komponen, kondisi } of nilai.filter(isPlainObject)) {
      if (kodeKomponenSah(komponen) && kondisiSah(kondisi)) peta[komponen] = kondisi;
    }
    return peta;
  }
  if (!isPlainObject(nilai)) return null;
  for (const kode of KOMPONEN_GARDU) {
    const kondisi = nilai[kode];
    if (kondisiSah(kondisi)) peta[kode] = kondisi;
  }
  return peta;
}

type JenisFoto = 'komponen' | 'termal' | 'pd';

/** Where a photo of the component stands, in the form and in the photo queue alike. */
export const grupFotoKomponen = (komponen: KomponenGardu) => `komponen:${komponen}` as const;
export const grupFotoAlat = (alat: AlatTier2, komponen: KomponenGardu) =>
  `${GRUP_FOTO_ALAT[alat]}:${komponen}` as const;

export function uraiGrupFoto(grup: string): { jenis: JenisFoto; komponen: KomponenGardu } | null {
  const [jenis, komponen] = grup.split(':');
  const dikenal = jenis === 'komponen' || jenis === 'termal' || jenis === 'pd';
  return dikenal && kodeKomponenSah(komponen) ? { jenis, komponen } : null;
}
