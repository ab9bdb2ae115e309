import { ChangeCameTooLate, type ChangeContent } from '@/shared/mutation-queue/change-rules';
import type { PlainObject } from '@/shared/util/json';
import { angkaLonggar, daftarDari, daftarTeks, objekAtauKosong, sebagaiTeks, teksAtauNull } from '@/shared/util/nilai';
import { teksBersih } from '@/shared/util/teks';
import { pesanBentrok, putuskanBentrok } from '@/shared/versi/bentrok';
import { tanpaYangDilepas } from '@/shared/versi/foto-dilepas';
import { only } from '@/shared/versi/medan';

import { sudahDitindaklanjuti } from '../aturan/temuan';
import type { HasilInspeksi } from '../rekaman';

/** The parts of a patrol's result that a correction may leave as they are. The fields of each make sense only together. */
export type BagianHasil = 'tempat' | 'temuan' | 'catatan';

/** What the author of a correction saw, and what he left alone. */
export interface HasilDilihat {
  /** The session in which the result is read. */
  sesiId: string;
  tetap?: readonly BagianHasil[];
  /** The parts that he has changed, as he saw them. */
  semula?: PlainObject;
  /** The lists of photos that the correction replaces. */
  evidenUrls?: readonly string[];
  fotoUkurUrls?: Readonly<Partial<Record<string, readonly string[]>>>;
}

/** The phone and the server may each name a pole and the feeder's key by themselves. */
const DIBANDING: Readonly<Record<BagianHasil, readonly (keyof HasilInspeksi)[]>> = {
  tempat: ['zona', 'segmen', 'latitude', 'longitude'],
  temuan: ['kondisi', 'items', 'pengukuran'],
  catatan: ['catatan'],
};

/** Of a measured result, these follow from its values, and are the server's own word. */
const MENURUT_UKURAN: readonly string[] = ['kondisi', 'items'];

const medanBerubah = (tetap: readonly string[]) =>
  Object.entries(DIBANDING).flatMap(([bagian, medan]) => (tetap.includes(bagian) ? [] : medan));

/** What is noted of a result with its correction: the parts that this changes, as its author saw them. */
export const semulaKoreksi = (asal: HasilInspeksi, tetap: readonly BagianHasil[]): PlainObject =>
  only({ ...asal }, medanBerubah(tetap));

/** The fields of a correction under the names that a result has for them. */
function isiKoreksi({ payload }: ChangeContent): PlainObject {
  const { zona, segmen } = objekAtauKosong(payload.segmen);
  return { ...payload, zona, segmen };
}

/** What a correction's author has changed of the result. */
function diubah(koreksi: ChangeContent): PlainObject {
  const isi = isiKoreksi(koreksi);
  const medan = medanBerubah(daftarTeks(koreksi.seen.tetap));
  return only(
    isi,
    medan.filter((nama) => isi[nama] !== undefined),
  );
}

/**
 * The server takes each correction for the latest word, however old it is. So one that waited for a signal is given up when somebody
 * else has corrected the same part since its author saw it. What stands there by his own earlier corrections (`sebelumnya`) is no
 * clash.
 */
export function periksaBentrok(koreksi: ChangeContent, hasil: PlainObject, sebelumnya: readonly ChangeContent[]): void {
  const { payload, seen } = koreksi;
  const isi = isiKoreksi(koreksi);
  const semula = objekAtauKosong(seen.semula);
  const terukur = 'pengukuran' in payload || daftarDari(hasil.pengukuran, (satu) => satu).length > 0;
  const medan = medanBerubah(daftarTeks(seen.tetap)).filter(
    (nama) => nama in semula && isi[nama] !== undefined && !(terukur && MENURUT_UKURAN.includes(nama)),
  );
  const theirs = only(hasil, medan);
  const own = Object.assign({}, ...sebelumnya.map(diubah)) as PlainObject;
  const versi = { seen: only(semula, medan), mine: only(isi, medan), theirs, own };
  const { clashes } = putuskanBentrok({ ...versi, groups: Object.values(DIBANDING) });
  if (clashes.length === 0) return;
  throw new ChangeCameTooLate(pesanBentrok(), {
    seen: JSON.stringify({ ...seen, semula: { ...semula, ...theirs } }),
  });
}

function fotoKini(koreksi: PlainObject, seen: PlainObject, hasil: PlainObject): PlainObject {
  const lengkap: PlainObject = {};
  if ('evidenUrls' in seen) {
    const diTemuan = daftarDari(hasil.temuan, ({ fotoEvidenUrls }) => daftarTeks(fotoEvidenUrls)).flat();
    // Both findings of a result name the same photos.
    const pilihan = { seen: seen.evidenUrls, kept: koreksi.evidenUrls };
    lengkap.evidenUrls = tanpaYangDilepas([...new Set(diTemuan)], pilihan);
  }
  if ('fotoUkurUrls' in seen) {
    const semula = objekAtauKosong(seen.fotoUkurUrls);
    const milik = (alat: string) =>
      daftarDari(hasil.pengukuran, (satu) => (satu.alat === alat ? daftarTeks(satu.fotoUrls) : null)).flat();
    const perAlat = Object.entries(objekAtauKosong(koreksi.fotoUkurUrls));
    lengkap.fotoUkurUrls = Object.fromEntries(
      // An instrument without a list had no photos.
      perAlat.map(([alat, kept]) => [alat, tanpaYangDilepas(milik(alat), { seen: semula[alat] ?? [], kept })]),
    );
  }
  return lengkap;
}

/** The place as the server has it. A correction always names the segment. */
function tempatKini({ segmen: dikirim, lokasiTetap }: PlainObject, hasil: PlainObject): PlainObject {
  const penyulang =
    teksBersih(hasil.penyulang) ?? teksBersih(hasil.penyulangKey) ?? sebagaiTeks(objekAtauKosong(dikirim).penyulang);
  const segmen = { penyulang, zona: teksAtauNull(hasil.zona), segmen: sebagaiTeks(hasil.segmen) };
  if (lokasiTetap) return { segmen };
  return {
    segmen,
    tiangId: teksAtauNull(hasil.tiangId),
    kodeTiang: teksAtauNull(hasil.kodeTiang),
    latitude: angkaLonggar(hasil.latitude) ?? undefined,
    longitude: angkaLonggar(hasil.longitude) ?? undefined,
  };
}

/** It must fit into two lines. */
const TEMPAT_TERKUNCI = 'Temuan sudah ditindaklanjuti: minta TL mengubah lokasinya. Coba ulang mengirim sisanya.';
const MEDAN_TEMPAT = ['tiangId', 'kodeTiang', 'latitude', 'longitude', 'objek', 'asetGarduId'];

/**
 * The server leaves a result where it is once somebody is on the way to its finding. The author of a correction couldn't know that
 * without a signal.
 */
function periksaTempat(koreksi: PlainObject, seen: PlainObject, hasil: PlainObject): void {
  const tetap = daftarTeks(seen.tetap);
  const dipindah = !koreksi.lokasiTetap && (!tetap.includes('tempat') || 'objek' in koreksi);
  const ditindaklanjuti = daftarDari(hasil.temuan, ({ status }) => teksAtauNull(status)).some((status) =>
    sudahDitindaklanjuti({ status }),
  );
  if (!dipindah || !ditindaklanjuti) return;

  const { zona, segmen } = objekAtauKosong(koreksi.segmen);
  const diminta = Object.entries({ ...koreksi, zona, segmen }).filter(([medan]) =>
    ['zona', 'segmen', ...MEDAN_TEMPAT].includes(medan),
  );
  // An earlier try may have arrived without an answer, before the finding was taken up.
  if (diminta.every(([medan, nilai]) => (nilai ?? null) === (hasil[medan] ?? null))) return;
  const lain = Object.entries(koreksi).filter(([medan]) => !MEDAN_TEMPAT.includes(medan));
  throw new ChangeCameTooLate(TEMPAT_TERKUNCI, {
    payload: JSON.stringify({ ...Object.fromEntries(lain), lokasiTetap: true }),
    seen: JSON.stringify({ ...seen, tetap: [...new Set([...tetap, 'tempat'])] }),
  });
}

/**
 * The correction of a patrol's result as it is sent now. What its author has left alone is as the server has it, and photos that
 * others have added stay. Since he saw the result, somebody may have corrected it too, and a whole form from that time would undo
 * that.
 */
export function koreksiHasilKini(koreksi: PlainObject, seen: PlainObject, hasil: PlainObject): PlainObject {
  periksaTempat(koreksi, seen, hasil);
  const tetap = daftarTeks(seen.tetap) as BagianHasil[];
  return {
    ...koreksi,
    ...(tetap.includes('tempat') && tempatKini(koreksi, hasil)),
    // The server leaves these alone when they are absent.
    ...(tetap.includes('temuan') && { kondisi: undefined, items: undefined }),
    ...(tetap.includes('catatan') && { catatan: teksAtauNull(hasil.catatan) }),
    ...fotoKini(koreksi, seen, hasil),
  };
}
