/*
 * Builds the queue entries for changes to patrols, each with a type, the record it concerns and a
 * payload. `mutasiSesi` and `mutasiHasil` give the entries their shape, and `susunMutasiSusulan`
 * uses both to turn one late entry into a whole series. Nothing is queued or sent here: callers
 * get plain objects and pass them on.
 */
import type { MutationInput } from '@/shared/mutation-queue/queue/enqueue';

import type { HasilInspeksi, ItemHasil } from '../rekaman';
import { itemTerpakai } from './hasil';
import { rapikanTujuan, type TujuanSesiTerencana } from './tujuan-terencana';
import type { UkurKirim } from './ukur';

/** The changes of patrols that the server knows. */
export const TIPE_MUTASI_INSPEKSI_RUTIN = [
  'inspeksi_rutin.mulai',
  'inspeksi_rutin.hasil',
  'inspeksi_rutin.hasil_hapus',
  'inspeksi_rutin.hasil_koreksi',
  'inspeksi_rutin.selesai',
  'inspeksi_rutin.lanjut',
  'inspeksi_rutin.batal',
  'inspeksi_rutin.hapus',
  'inspeksi_rutin.pulihkan',
  'inspeksi_rutin.ubah',
] as const;
export type TipeMutasi = (typeof TIPE_MUTASI_INSPEKSI_RUTIN)[number];

export const mutasiSesi = (type: TipeMutasi, sesiId: string, payload: object): MutationInput => ({
  type,
  resourceType: 'inspeksi_rutin',
  resourceId: sesiId,
  payload,
});

/**
 * `gabung.ts` looks for waiting corrections and removals by the result's id, so `hasilId` must not
 * be the id of its session.
 */
export const mutasiHasil = (type: TipeMutasi, hasilId: string, payload: object): MutationInput => ({
  type,
  resourceType: 'inspeksi_rutin_hasil',
  resourceId: hasilId,
  payload,
});

/** The substation that a result was recorded at. Null for a place on the line. */
export type GarduHasil = { id: string; kodeGardu: string } | null;

/**
 * Both cases set all three fields, so spreading this over an existing result also clears a
 * substation chosen before.
 */
export const objekHasil = (gardu: GarduHasil): Pick<HasilInspeksi, 'objek' | 'asetGarduId' | 'kodeGardu'> =>
  gardu
    ? { objek: 'GARDU', asetGarduId: gardu.id, kodeGardu: gardu.kodeGardu }
    : { objek: 'JARINGAN', asetGarduId: null, kodeGardu: null };

/**
 * `||` rather than `??`, so that a note of only spaces, trimmed to '', becomes null too.
 */
export const catatanRapi = (catatan: string | null | undefined): string | null => catatan?.trim() || null;

/** A result as it goes to the server. */
export function hasilKirim(hasil: HasilInspeksi, pengukuran: readonly UkurKirim[] | null) {
  const { id, urutan, kondisi, penyulang, zona, segmen, tiangId, kodeTiang, latitude, longitude } = hasil;
  const { catatan, diambilAt, items, objek, asetGarduId } = hasil;
  // Fields are picked by name: the phone's own `fotoUri`, the `fotoUrl` and the server's findings
  // stay behind, and a new field of `HasilInspeksi` isn't sent until it is added here. `objek` is
  // left out for places on the line. Null measurements leave out the key, but an empty list is
  // still sent.
  return {
    id,
    urutan,
    kondisi,
    penyulang,
    zona,
    segmen,
    tiangId,
    kodeTiang,
    latitude,
    longitude,
    catatan,
    diambilAt,
    items,
    ...(objek === 'GARDU' && { objek, asetGarduId }),
    ...(pengukuran && { pengukuran }),
  };
}

interface HasilSusulanKirim extends Pick<
  HasilInspeksi,
  'id' | 'kondisi' | 'penyulang' | 'zona' | 'segmen' | 'tiangId' | 'kodeTiang' | 'latitude' | 'longitude' | 'catatan'
> {
  items: readonly ItemHasil[];
  fotoHash: string | null;
  evidenHashes: readonly string[];
  /**
   * Its presence alone makes the result one of a substation; there is no separate `objek` to keep
   * in step.
   */
  asetGarduId: string | null;
}

export interface IsiSusulan extends TujuanSesiTerencana {
  sesiId: string;
  up3: string;
  ulp: string;
  /** The day of the patrol. */
  tanggalInspeksi: string;
  catatan: string | null;
  /** When it was recorded. */
  dicatatAt: string;
  hasil: readonly HasilSusulanKirim[];
}

function hasilSusulan(sesiId: string, hasil: HasilSusulanKirim, urutan: number): MutationInput {
  const { id, kondisi, penyulang, zona, segmen, tiangId, kodeTiang, latitude, longitude, asetGarduId } = hasil;
  // The form's texts are tidied here: the segment is trimmed, a blank note becomes null, and items
  // without a category are dropped. A BAIK result sends an empty item list, whatever was chosen
  // before.
  const isi = {
    id,
    urutan,
    kondisi,
    penyulang,
    zona,
    segmen: segmen.trim(),
    tiangId,
    kodeTiang,
    latitude,
    longitude,
    catatan: catatanRapi(hasil.catatan),
    items: itemTerpakai(kondisi, hasil.items),
    sumber: 'WEB',
    ...(asetGarduId && { objek: 'GARDU', asetGarduId }),
  };
  // Evidence belongs to a finding, so hashes left on a BAIK result aren't referred to.
  const eviden = kondisi === 'TEMUAN' ? hasil.evidenHashes : [];
  // `index` counts within its group: a main photo and two pieces of evidence give foto 0, eviden 0
  // and eviden 1.
  const fotoRefs = [
    ...(hasil.fotoHash ? [{ group: 'foto', index: 0, hash: hasil.fotoHash }] : []),
    ...eviden.map((hash, index) => ({ group: 'eviden', index, hash })),
  ];
  return mutasiHasil('inspeksi_rutin.hasil', id, {
    inspeksiId: sesiId,
    hasil: isi,
    ...(fotoRefs.length > 0 && { fotoRefs }),
  });
}

/** A whole patrol that is recorded after the fact: its start, its results, its end. */
export function susunMutasiSusulan(isi: IsiSusulan): MutationInput[] {
  const { sesiId, up3, ulp, tanggalInspeksi, dicatatAt, hasil } = isi;
  // `mulaiAt` here and `selesaiAt` below are both the moment of recording, so the session has no
  // length. The day of the patrol is carried by `tanggalInspeksi` alone.
  const inspeksi = {
    id: sesiId,
    up3,
    ulp,
    tanggalInspeksi,
    mulaiAt: dicatatAt,
    ...rapikanTujuan(isi),
    sumber: 'WEB',
  };
  const catatan = catatanRapi(isi.catatan);
  // The order matters: the start introduces the session that the results and the end name by
  // `inspeksiId`. `urutan` is the position in the list, counted from 0.
  return [
    mutasiSesi('inspeksi_rutin.mulai', sesiId, { inspeksi }),
    ...hasil.map((satu, urutan) => hasilSusulan(sesiId, satu, urutan)),
    mutasiSesi('inspeksi_rutin.selesai', sesiId, { inspeksiId: sesiId, selesaiAt: dicatatAt, catatan }),
  ];
}

/** The reason that others' sessions need, and cancellations. */
export const MIN_HURUF_ALASAN = 3;

/** The trimmed reason. Throws the given words when it says too little. */
export function alasanWajib(alasan: string, pesan: string): string {
  // Trimmed before it is measured, so ' ab ' counts 2 and throws, while 'abc' passes.
  const rapi = alasan.trim();
  if (rapi.length < MIN_HURUF_ALASAN) throw new Error(pesan);
  return rapi;
}
