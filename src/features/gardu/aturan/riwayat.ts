import { gabungTeks } from '@/shared/util/teks';

import { resolveAsetGarduFotoUrl } from '../foto';
import { FIELD_LABEL, type GarduEviden } from '../rekaman';
import type { GarduHistoryEntry } from '../rekaman-riwayat';
import { WARNA_STATUS_BARU } from '../warna';

/** The server names a column "kode_gardu" or "kodeGardu". */
const kunciKolom = (nama: string) => nama.replaceAll('_', '').toLowerCase();

const LABEL_KOLOM_UTAMA = new Map(Object.entries(FIELD_LABEL).map(([nama, label]) => [kunciKolom(nama), label]));

const LABEL_KOLOM_SISTEM = new Map([
  ['data', 'Data lama'],
  ['ulpkey', 'Kunci ULP'],
  ['up3key', 'Kunci UP3'],
  ['legacyid', 'ID lama'],
]);

/** A unit's key changes with its name, and then says nothing new. */
const KOLOM_KUNCI_WILAYAH = new Map([
  ['up3Key', 'up3'],
  ['ulpKey', 'ulp'],
]);

const visibleChangedFields = (nama: readonly string[]) =>
  nama.filter((satu) => !nama.some((lain) => lain === KOLOM_KUNCI_WILAYAH.get(satu)));

const kolomUtama = (nama: string) => LABEL_KOLOM_UTAMA.has(kunciKolom(nama));

export function labelKolom(nama: string): string {
  const terbaca = nama
    .replace(/([a-z])([A-Z])/g, '$1 $2')
    .split(/[_ ]+/)
    .map((kata) => kata.charAt(0).toUpperCase() + kata.slice(1));
  return (
    LABEL_KOLOM_SISTEM.get(kunciKolom(nama)) ?? LABEL_KOLOM_UTAMA.get(kunciKolom(nama)) ?? gabungTeks(' ', terbaca)
  );
}

export const TANPA_NILAI = '—';

/** A value of a substation's data, as it was and as it is proposed. */
export function fmtVal(nilai: unknown): string {
  if (nilai === null || nilai === undefined || nilai === '') return TANPA_NILAI;
  if (typeof nilai === 'boolean') return nilai ? 'Ya' : 'Tidak';
  return typeof nilai === 'string' || typeof nilai === 'number' ? `${nilai}` : JSON.stringify(nilai);
}

/** The value that means "in operation", in the two columns whose new value is coloured. */
const NILAI_BEROPERASI = new Map([
  ['statusoperasi', 'AKTIF'],
  ['statusgardu', 'OPERASI'],
]);

export interface PerubahanKolom {
  label: string;
  sebelum: string;
  sesudah: string;
  warna?: string;
}

function perubahanKolom(nama: string, entry: GarduHistoryEntry): PerubahanKolom {
  const sesudah = fmtVal(entry.snapshotAfter[nama]);
  const beroperasi = sesudah === TANPA_NILAI ? undefined : NILAI_BEROPERASI.get(kunciKolom(nama));
  const warna = beroperasi && WARNA_STATUS_BARU[sesudah.toUpperCase() === beroperasi ? 'beroperasi' : 'lain'];
  return { label: labelKolom(nama), sebelum: fmtVal(entry.snapshotBefore?.[nama]), sesudah, warna };
}

/** The time of an entry. It also tells the photo service which state of the photos is meant. */
export const waktuEntri = (entry: GarduHistoryEntry) => entry.verifiedAt || entry.createdAt || null;

export interface FotoRiwayat {
  url: string;
  jenis: string;
  status: 'tetap' | 'baru' | 'dihapus';
}

const perJenis = (eviden: readonly GarduEviden[] | undefined) =>
  new Map(eviden?.map(({ jenis, fotoUrls }) => [jenis, fotoUrls]));

/**
 * The photos of each kind that changed. A removed one is asked for as the older entry had it, or its successor would
 * show.
 */
function fotoRiwayat(entry: GarduHistoryEntry, prev: GarduHistoryEntry | undefined): FotoRiwayat[] {
  const [dulu, kini] = [perJenis(prev?.eviden), perJenis(entry.eviden)];
  return [...new Set([...dulu.keys(), ...kini.keys()])].sort().flatMap((jenis) => {
    const [before, after] = [dulu.get(jenis) ?? [], kini.get(jenis) ?? []];
    const alamat = (pemilik: GarduHistoryEntry, url: string, index: number) =>
      resolveAsetGarduFotoUrl({ asetGarduId: entry.asetGarduId, jenis, url, index, version: waktuEntri(pemilik) });
    const foto: FotoRiwayat[] = [
      ...after.map((url, index) => ({
        url: alamat(entry, url, index),
        jenis,
        status: before.includes(url) ? ('tetap' as const) : ('baru' as const),
      })),
      ...before.flatMap((url, index) =>
        prev && !after.includes(url) ? [{ url: alamat(prev, url, index), jenis, status: 'dihapus' as const }] : [],
      ),
    ];
    return before.length !== after.length || foto.some(({ status }) => status !== 'tetap') ? foto : [];
  });
}

function teksPelaku(entry: GarduHistoryEntry): string {
  const pengusul = entry.submittedByName || entry.submittedBy;
  const penyetuju = entry.verifiedByName || entry.verifiedBy;
  if (pengusul && penyetuju && pengusul !== penyetuju) return `Diajukan ${pengusul} · disetujui ${penyetuju}`;
  return pengusul || penyetuju ? `Oleh ${pengusul || penyetuju}` : '';
}

function ringkasKolom(kolom: readonly PerubahanKolom[]): string {
  const duaPertama = kolom.slice(0, 2).map(({ label }) => label);
  return duaPertama.join(', ') + (kolom.length > 2 ? ` +${kolom.length - 2}` : '');
}

/** The content of one entry of the timeline. `prev` is the next older entry. */
export function uraikanEntri(entry: GarduHistoryEntry, prev: GarduHistoryEntry | undefined) {
  const dibuat = entry.action === 'CREATE';
  const berubah = dibuat ? [] : visibleChangedFields(entry.changedFields);
  const utama = berubah.filter(kolomUtama).map((nama) => perubahanKolom(nama, entry));
  const sistem = berubah.filter((nama) => !kolomUtama(nama)).map((nama) => perubahanKolom(nama, entry));

  const foto = fotoRiwayat(entry, prev);
  const jumlah = (dicari: FotoRiwayat['status']) => foto.filter(({ status }) => status === dicari).length;
  const [baru, dihapus] = [jumlah('baru'), jumlah('dihapus')];
  return {
    dibuat,
    utama,
    sistem,
    foto,
    baru,
    dihapus,
    /** New photos need a badge only beside kept ones. */
    tandaiBaru: jumlah('tetap') > 0,
    pelaku: teksPelaku(entry),
    ringkasan: gabungTeks(' · ', [
      dibuat ? 'Aset dibuat' : ringkasKolom(utama) || (sistem.length > 0 && 'Kolom sistem'),
      baru > 0 && `${baru} foto baru`,
      dihapus > 0 && `${dihapus} foto dihapus`,
      entry.note && 'catatan',
    ]),
    bisaDibuka: berubah.length > 0 || foto.length > 0 || !!entry.note,
    idUsulan: (entry.updateRequestId || entry.createRequestId)?.slice(0, 24),
  };
}

export type UraianEntri = ReturnType<typeof uraikanEntri>;
