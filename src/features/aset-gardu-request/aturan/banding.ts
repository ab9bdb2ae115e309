import { enamDesimal } from '@/components/lokasi/isian-koordinat';
import { fmtVal } from '@/features/gardu/aturan/riwayat';
import { FIELD_LABEL } from '@/features/gardu/rekaman';
import { bacaAngkaUtuh } from '@/shared/util/angka';

import type { KolomAset } from './model';

type Data = Partial<Record<string, unknown>>;

const kunciUlar = (kunci: string) => kunci.replace(/[A-Z]/g, (huruf) => `_${huruf}`).toLowerCase();

/** A field of stored data, which older requests write in snake case. A null counts as there. */
export const bacaKolom = (data: Data | null, kunci: string): unknown =>
  data && kunci in data ? data[kunci] : data?.[kunciUlar(kunci)];

export function extractNum(data: Data | null, kunci: string): number | null {
  const nilai = bacaKolom(data, kunci);
  if (typeof nilai === 'number') return Number.isFinite(nilai) ? nilai : null;
  // A decimal comma is for fields that people type into; stored data has none.
  return typeof nilai === 'string' && !nilai.includes(',') ? bacaAngkaUtuh(nilai) : null;
}

const kosong = (nilai: unknown) => nilai === null || nilai === undefined || nilai === '';

/** Whether a change proposes another value. 12 and "12" are the same, "12.0" isn't. */
export function berubah(usulan: unknown, sekarang: unknown): boolean {
  if (kosong(usulan) || kosong(sekarang)) return kosong(usulan) !== kosong(sekarang);
  const adaAngka = typeof usulan === 'number' || typeof sekarang === 'number';
  return usulan !== sekarang && !(adaAngka && fmtVal(usulan) === fmtVal(sekarang));
}

export type WarnaNilai = 'baik' | 'perhatian';

export interface SelBanding {
  label: string;
  nilai: string;
  berubah: boolean;
  penuh: boolean;
  warna: WarnaNilai | null;
}

const PENUH: readonly KolomAset[] = ['zona', 'segmen', 'alamat'];
/** The value with which a status is as it should be. */
const STATUS_BAIK: Partial<Record<KolomAset, string>> = { statusOperasi: 'AKTIF', statusGardu: 'OPERASI' };
/** Where a card names a field in other words than the form. */
const LABEL: Partial<Record<KolomAset, string>> = {
  kodeGardu: 'Kode gardu',
  ssotNumber: 'SSOT',
  noSeriTrafo: 'No seri trafo',
  arahSequence: 'Arah sequence',
  statusOperasi: 'Status operasi',
  statusGardu: 'Status gardu',
};

type Kolom = readonly KolomAset[];

const IDENTITAS_FIELDS: Kolom = ['kodeGardu', 'ssotNumber', 'up3', 'ulp', 'subUlp', 'penyulang', 'zona', 'segmen'];
const TEKNIS_FIELDS: Kolom = [
  ...(['jenis', 'merk', 'kapasitas', 'fasa', 'tap', 'tahun'] as const),
  ...(['noSeriTrafo', 'arahSequence', 'owner', 'statusOperasi', 'statusGardu'] as const),
];
const LOKASI_FIELDS: Kolom = ['alamat', 'latitude', 'longitude'];

/** The cards of a request, each with its fields. */
export const KELOMPOK_KOLOM = [
  { judul: 'Identitas', kolom: IDENTITAS_FIELDS },
  { judul: 'Data teknis', kolom: TEKNIS_FIELDS },
  { judul: 'Lokasi', kolom: LOKASI_FIELDS },
];

function tulis(data: Data, kolom: KolomAset): string {
  if (kolom !== 'latitude' && kolom !== 'longitude') return fmtVal(bacaKolom(data, kolom));
  const derajat = extractNum(data, kolom);
  return derajat === null ? '—' : enamDesimal(derajat);
}

/** One cell of a request. Without the data of before, nothing is marked as changed. */
export function selBanding(kolom: KolomAset, usulan: Data, sebelum: Data | null): SelBanding {
  const nilai = tulis(usulan, kolom);
  const baik = STATUS_BAIK[kolom];
  return {
    label: LABEL[kolom] ?? FIELD_LABEL[kolom],
    nilai,
    berubah: sebelum !== null && berubah(bacaKolom(usulan, kolom), bacaKolom(sebelum, kolom)),
    penuh: PENUH.includes(kolom),
    warna: baik && nilai !== '—' ? (nilai.trim().toUpperCase() === baik ? 'baik' : 'perhatian') : null,
  };
}
