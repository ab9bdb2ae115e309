import type { FotoAntrean } from '@/shared/foto-queue/queue/hitung';
import { seenBy } from '@/shared/mutation-queue/isian';
import { getMutation } from '@/shared/mutation-queue/queue/baca';
import { getPatrolRows } from '@/shared/mutation-queue/queue/patroli';
import { GIVEN_UP } from '@/shared/mutation-queue/row';
import { parseJson, type PlainObject } from '@/shared/util/json';

import { GRUP_FOTO_ALAT, rapikanAlat } from '../aturan/ukur';
import type { HasilInspeksi } from '../rekaman';
import type { FotoHasilSiap, FotoSiap } from './foto';
import type { KoreksiHasil, MuatanKoreksi } from './koreksi-muatan';

/**
 * The refused corrections of one result: their changes, and what they would have made of it together. A new correction takes
 * their place, because the retry of an old one would undo it.
 */
export interface KoreksiDitolak {
  ids: readonly string[];
  isi: Partial<MuatanKoreksi>;
  /** What each of them has noted of the result as its author saw it. */
  dilihat: readonly NonNullable<KoreksiHasil['dilihat']>[];
}

export async function bacaKoreksiDitolak(userId: string, hasilId: string): Promise<KoreksiDitolak> {
  const ids = (await getPatrolRows(userId, [hasilId])).flatMap(({ id, type, status }) =>
    type === 'inspeksi_rutin.hasil_koreksi' && GIVEN_UP.includes(status) ? id : [],
  );
  const rows = await Promise.all(ids.map((id) => getMutation(id)));
  const isi = rows.map((row) => parseJson(row?.payload ?? '{}') as Partial<MuatanKoreksi>);
  return {
    ids,
    isi: Object.assign({}, ...isi) as Partial<MuatanKoreksi>,
    dilihat: rows.map((row) => (row && seenBy(row)) ?? {}),
  };
}

export interface Pengganti {
  isian: KoreksiHasil;
  siap: FotoHasilSiap;
  lama: HasilInspeksi | undefined;
  antrean: readonly FotoAntrean[];
}

/**
 * A correction that also has what refused ones held and it doesn't name itself. Their photos leave the queue with them, so
 * they go once more: the main one, the evidence, and those of the instruments.
 */
export function lanjutkanKoreksi({ ids, isi, dilihat }: KoreksiDitolak, pengganti: Pengganti): Pengganti {
  if (ids.length === 0) return pengganti;
  const { isian, siap, lama } = pengganti;
  const dibawa = (grup: string) =>
    pengganti.antrean.flatMap(({ group, tersembunyi, dibuang, hash, localPath: uri }): FotoSiap[] =>
      group === grup && tersembunyi && !dibuang && hash ? [{ uri, hash }] : [],
    );
  const utama = siap.utama ? null : (dibawa('foto').at(-1) ?? null);
  const eviden = isian.kondisi !== 'BAIK' &&
    isi.evidenUrls && [...isi.evidenUrls, ...dibawa('eviden').map(({ uri }) => uri)];
  const fotoUkurUrls = isian.fotoUkurUrls ?? isi.fotoUkurUrls;
  const ukur = rapikanAlat(Object.keys(GRUP_FOTO_ALAT))
    // Those of the others are found by the addresses that the correction keeps.
    .filter((alat) => !fotoUkurUrls?.[alat])
    .map((alat) => [alat, [...dibawa(GRUP_FOTO_ALAT[alat]), ...(siap.ukur[alat] ?? [])]] as const)
    .filter(([, foto]) => foto.length > 0);
  // What a clash has shown to the author since counts as seen.
  const semulaDitolak = Object.assign({}, ...dilihat.map(({ semula }) => semula)) as PlainObject;
  return {
    ...pengganti,
    isian: {
      ...isian,
      ...tempatDitolak(isian, isi, lama),
      kondisi: isian.kondisi ?? isi.kondisi,
      items: isian.items ?? isi.items,
      pengukuran: isian.pengukuran === undefined ? isi.pengukuran : isian.pengukuran,
      fotoBaru: isian.fotoBaru ?? (utama && { uri: utama.uri, diambilAt: isi.diambilAt ?? lama?.diambilAt ?? '' }),
      evidenUrls: isian.evidenUrls ?? (eviden || undefined),
      fotoUkurUrls,
      dilihat: {
        ...(Object.assign({}, ...dilihat) as KoreksiHasil['dilihat']),
        ...isian.dilihat,
        semula: { ...isian.dilihat?.semula, ...semulaDitolak },
        tetap: isian.dilihat?.tetap?.filter((bagian) => dilihat.every(({ tetap }) => tetap?.includes(bagian))),
      },
    },
    siap: { ...siap, utama: siap.utama ?? utama, ukur: { ...siap.ukur, ...Object.fromEntries(ukur) } },
  };
}

/** Where the result was moved to, as far as the new correction leaves that open. */
function tempatDitolak(
  { segmen, lokasiTetap, lokasi, tiang, gardu }: KoreksiHasil,
  isi: Partial<MuatanKoreksi>,
  lama: HasilInspeksi | undefined,
): Pick<KoreksiHasil, 'lokasi' | 'tiang' | 'gardu'> {
  const { latitude, longitude, tiangId, kodeTiang, objek, asetGarduId } = isi;
  const titik = latitude !== undefined && longitude !== undefined ? { latitude, longitude } : undefined;
  const sejalur = isi.segmen?.segmen === segmen.segmen && isi.segmen.zona === segmen.zona;
  const tiangDitolak =
    tiangId === undefined || !sejalur
      ? undefined
      : { tiangId, kodeTiang: kodeTiang ?? null, jarakTiangM: lama?.jarakTiangM ?? null };
  const garduDitolak = asetGarduId ? { id: asetGarduId, kodeGardu: lama?.kodeGardu ?? '' } : null;
  return {
    lokasi: lokasi ?? (lokasiTetap ? undefined : titik),
    tiang: tiang === undefined ? tiangDitolak : tiang,
    gardu: gardu === undefined && objek ? garduDitolak : gardu,
  };
}
