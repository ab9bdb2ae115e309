import { nowIsoUtc } from '@/shared/util/wita';

import { itemTerpakai } from '../aturan/hasil';
import { catatanRapi, type GarduHasil } from '../aturan/mutasi';
import type { AmbangTier2, UkurKirim, SebagianAlat } from '../aturan/ukur';
import type { HasilInspeksi, ItemHasil, KondisiHasil } from '../rekaman';
import { fotoRefs, tempatFoto, type FotoHasilSiap } from './foto';
import type { HasilDilihat } from './koreksi-di-server';
import type { FotoDisimpan } from './koreksi-foto';

/** What a correction changes. A field that is absent stays as it is; null is a value like any other. */
export interface KoreksiHasil {
  sesiId: string;
  hasilId: string;
  /** The point is right as it is. */
  lokasiTetap?: boolean;
  segmen: {
    penyulangKey?: string | null;
    penyulang?: string | null;
    zona: string | null;
    segmen: string;
    /** False for a segment that isn't in the master list. */
    terdaftar?: boolean;
  };
  catatan: string | null;
  alasan: string | null;
  tiang?: Pick<HasilInspeksi, 'tiangId' | 'kodeTiang' | 'jarakTiangM'> | null;
  kondisi?: KondisiHasil;
  items?: readonly ItemHasil[];
  lokasi?: { latitude: number; longitude: number };
  fotoBaru: { uri: string; diambilAt: string } | null;
  /** The evidence photos to keep. */
  evidenUrls?: readonly string[];
  evidenBaruUris: readonly string[];
  /** Null is the line itself. */
  gardu?: GarduHasil;
  pengukuran?: readonly UkurKirim[] | null;
  /** By instrument, the addresses of the photos to keep. */
  fotoUkurUrls?: SebagianAlat<readonly string[]>;
  fotoUkurBaru?: SebagianAlat<readonly string[]>;
  ambang?: AmbangTier2 | null;
  /** What the phone had of the result when the form was opened: its copy, if any, and the hashes of its queued photos. */
  saatDibuka?: { hasil: HasilInspeksi | null; hashFoto: Readonly<Partial<Record<string, string>>> };
  /** Others may correct the result too before this correction is sent. */
  dilihat?: Omit<HasilDilihat, 'sesiId'>;
}

/** The photos of a corrected result: those that it keeps, and those that go with the correction. */
export interface FotoKoreksi {
  eviden: FotoDisimpan | null;
  ukur: SebagianAlat<FotoDisimpan> | null;
  kirim: FotoHasilSiap;
}

const alamatPerAlat = (ukur: SebagianAlat<FotoDisimpan>): SebagianAlat<readonly string[]> =>
  Object.fromEntries(Object.entries(ukur).map(([alat, { alamat }]) => [alat, alamat]));

/** A correction as it goes to the server. */
export type MuatanKoreksi = ReturnType<typeof muatanKoreksi>;

export function muatanKoreksi(isian: KoreksiHasil, { eviden, ukur, kirim }: FotoKoreksi) {
  const { hasilId, segmen, tiang, kondisi, items, lokasi, fotoBaru, gardu, pengukuran } = isian;
  const foto = fotoRefs(tempatFoto(kirim));
  return {
    hasilId,
    segmen: {
      penyulang: segmen.penyulangKey || segmen.penyulang || '',
      zona: segmen.zona,
      segmen: segmen.segmen,
    },
    catatan: catatanRapi(isian.catatan),
    alasan: catatanRapi(isian.alasan),
    koreksiAt: nowIsoUtc(),
    ...(isian.lokasiTetap && { lokasiTetap: true }),
    ...(tiang !== undefined && { tiangId: tiang?.tiangId ?? null, kodeTiang: tiang?.kodeTiang ?? null }),
    ...(kondisi && { kondisi }),
    ...(items && { items: itemTerpakai(kondisi ?? 'TEMUAN', items) }),
    ...(lokasi && { latitude: lokasi.latitude, longitude: lokasi.longitude }),
    ...(fotoBaru && { diambilAt: fotoBaru.diambilAt }),
    ...(foto.length > 0 && { fotoRefs: foto }),
    ...(eviden && { evidenUrls: eviden.alamat }),
    ...(gardu !== undefined && { objek: gardu ? 'GARDU' : 'JARINGAN', asetGarduId: gardu?.id ?? null }),
    ...(pengukuran !== undefined && { pengukuran }),
    ...(ukur && { fotoUkurUrls: alamatPerAlat(ukur) }),
  };
}
