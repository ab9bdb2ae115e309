import { isPhoneFile } from '@/shared/offline/record-photos';
import { daftarAlamat } from '@/shared/schemas/dasar';
import { jumlahAngka, tanpaGalatHitung, terendahPositif } from '@/shared/util/angka';
import { isPlainObject, type PlainObject } from '@/shared/util/json';
import { angkaLonggar, daftarDari, objekAtauKosong } from '@/shared/util/nilai';

import { gabungBaris, sameRows, type HasilBaris, type VersiBaris } from './baris';
import { gabungEviden, type OwnPhoto } from './eviden-rekan';
import { EVIDENCE } from './medan';
import {
  ARUS,
  bacaanDari,
  DAFTAR_REKAMAN,
  FOTO_EVIDEN,
  isDaftarBaris,
  isianDariRekaman,
  namaDiEdit,
  TEGANGAN,
  untukKirim,
} from './rincian';

/** Fields of an edit by their names there. */
interface VersiIsian {
  /** As the author of the edit saw them. */
  seen: PlainObject;
  /** As he wants to save them. */
  mine: PlainObject;
  /** As they are now, or in another edit. */
  now: PlainObject;
  /** What he saw, as earlier edits of his own have made it since. */
  own?: PlainObject;
  ownPhotos?: readonly OwnPhoto[];
  /** What screens show of the edit. It names the photos that wait on this phone. */
  snapshot?: unknown;
}

interface HasilIsian {
  /** The fields of `now` that are lists of rows, with the author's rows laid over them, and what follows from them. */
  joined: PlainObject;
  /** The names of the rows that somebody else has changed too. */
  clashes: string[];
}

/** Tells the rows of evidence for which an edit has photos that still wait on this phone. */
export function menungguFoto(snapshot: unknown): (baris: PlainObject) => boolean {
  const ditunggu = daftarDari(objekAtauKosong(snapshot).eviden, (baris) =>
    FOTO_EVIDEN.some((nama) => daftarAlamat(baris[nama]).some(isPhoneFile)) ? baris.tempClientId : null,
  );
  return ({ tempClientId }) => ditunggu.includes(tempClientId);
}

/** The totals of a measurement after the directions of two people were joined. */
function totalDari({ rows: jurusan, clashes }: HasilBaris, { seen, mine, now }: VersiIsian): PlainObject {
  const hitung = (titik: readonly string[], cara: typeof jumlahAngka) =>
    bacaanDari(titik)
      .filter((nama) => nama in mine)
      .map((nama) => [nama, cara(jurusan.map((baris) => angkaLonggar(baris[nama])))] as const);
  const daya = [now, mine, seen].map(({ kvaTotal }) => angkaLonggar(kvaTotal));
  const [kini, milik, semula] = daya.map((satu) => satu ?? 0) as [number, number, number];
  // The power of a single direction isn't known here. So where both have changed one, only the server can tell the total.
  const gabungan = daya.includes(null) || clashes.length > 0 ? null : tanpaGalatHitung(kini + milik - semula);
  const isSemuaMilik = sameRows(jurusan, untukKirim('jurusan')(mine.jurusan));
  return {
    ...Object.fromEntries([...hitung(ARUS, jumlahAngka), ...hitung(TEGANGAN, terendahPositif)]),
    ...('mode' in mine && { mode: mine.mode }),
    ...('kvaTotal' in mine && { kvaTotal: isSemuaMilik ? mine.kvaTotal : gabungan }),
  };
}

/**
 * Lays an edit's lists of rows over those of another version, row by row. All its other fields are for `putuskanBentrok`. So are
 * directions where one of the versions was measured at the busbar.
 */
export function gabungIsian(versi: VersiIsian): HasilIsian {
  const { seen, mine, now, own, ownPhotos, snapshot } = versi;
  const hasil: HasilIsian = { joined: {}, clashes: [] };
  for (const nama of Object.keys(mine).filter((satu) => isDaftarBaris(satu) && satu in seen && satu in now)) {
    // The rows of evidence are known by either of their ids, of which an edit sends one.
    const baca = nama === EVIDENCE ? (daftar: unknown) => daftarDari(daftar, (baris) => baris) : untukKirim(nama);
    const baris: VersiBaris = {
      seen: baca(seen[nama]),
      mine: baca(mine[nama]),
      now: baca(now[nama]),
      own: own && baca(own[nama]),
    };
    if (nama === 'jurusan' && [baris.seen, baris.mine, baris.now].some(({ length }) => length === 0)) continue;
    const { rows, clashes } =
      nama === EVIDENCE ? gabungEviden({ ...baris, ownPhotos, isAwaited: menungguFoto(snapshot) }) : gabungBaris(baris);
    Object.assign(
      hasil.joined,
      { [nama]: untukKirim(nama)(rows) },
      nama === 'jurusan' && totalDari({ rows, clashes }, versi),
    );
    hasil.clashes.push(...clashes);
  }
  return hasil;
}

/** A row as screens show it: with what it has besides there, such as the photos of a direction or new ones of evidence. */
function tampilkanBaris(baris: PlainObject, ke: number, asal: readonly PlainObject[]): PlainObject {
  const id = baris.id || baris.tempClientId;
  const lama = id ? asal.find((satu) => satu.id === id || satu.tempClientId === id) : undefined;
  const foto = FOTO_EVIDEN.filter((nama) => nama in baris).map((nama) => {
    const menunggu = daftarAlamat(lama?.[nama]).filter(isPhoneFile);
    return [nama, [...daftarAlamat(baris[nama]), ...menunggu]] as const;
  });
  return { id: id || `lokal-${ke + 1}`, ...lama, ...baris, ...Object.fromEntries(foto) };
}

/**
 * What screens show of an edit, with these joined fields in the place of its own. `versiLain` are other versions of the record that
 * may have more of a row.
 */
export function tampilkanGabungan(snapshot: unknown, joined: PlainObject, ...versiLain: unknown[]): unknown {
  if (!isPlainObject(snapshot)) return snapshot;
  const semua = [snapshot, ...versiLain].map(isianDariRekaman);
  const diRekaman: PlainObject = {};
  const diLaporan: PlainObject = {};
  for (const [nama, nilai] of Object.entries(joined)) {
    const [daftar = nama] = Object.entries(DAFTAR_REKAMAN).find(([, satu]) => satu === nama) ?? [];
    const asal = semua.flatMap((versi) => daftarDari(versi[nama], (baris) => baris));
    const tampil = isDaftarBaris(nama)
      ? daftarDari(nilai, (baris) => baris).map((baris, ke) => tampilkanBaris(baris, ke, asal))
      : nilai;
    (daftar in DAFTAR_REKAMAN ? diRekaman : diLaporan)[daftar] = tampil;
  }
  const { laporan } = snapshot;
  if (!isPlainObject(laporan)) return { ...snapshot, ...diRekaman, ...diLaporan };
  return { ...snapshot, ...diRekaman, laporan: { ...laporan, ...diLaporan } };
}

/** What screens show of an edit that has lost these fields. */
export function tampilkanTanpa(snapshot: unknown, names: readonly string[]): unknown {
  if (!isPlainObject(snapshot)) return snapshot;
  const isGone = (nama: string) => names.includes(namaDiEdit(nama));
  const sisa = (isi: PlainObject) => Object.fromEntries(Object.entries(isi).filter(([nama]) => !isGone(nama)));
  const { laporan } = snapshot;
  return { ...sisa(snapshot), ...(isPlainObject(laporan) && { laporan: sisa(laporan) }) };
}
