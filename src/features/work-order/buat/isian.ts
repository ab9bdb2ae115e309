import { gabungTeks } from '@/shared/util/teks';

import type { ModulWo } from '../jenis';
import type { PekerjaanWo, WoDibuat } from '../rekaman';
import type { PrioritasWo } from '../status';
import type { GarduWo } from './gardu';
import { alasanBarisBelum, pekerjaanDariBaris, type BarisPekerjaanWo, type Katalog } from './pekerjaan';
import { PERAN_BERSUB_ULP } from './sub-ulp';
import {
  labelPeranPenerima,
  MAKS_GARDU_PER_BUAT,
  modulPakaiModeUkur,
  modulPakaiWaktuUkur,
  peranTerpilihWo,
  woPakaiPekerjaan,
  type AlasanWo,
  type ModeUkurWo,
  type WaktuUkurWo,
} from './tetapan';

/** What every form that makes work orders asks for. */
export interface IsianWo {
  modul: ModulWo | null;
  peranPilihan: string | null;
  catatan: string;
  /** A day in WITA, or empty. */
  tenggat: string;
  prioritas: PrioritasWo;
  alasan: AlasanWo | null;
  baris: readonly BarisPekerjaanWo[];
  waktuUkur: WaktuUkurWo | null;
  modeUkur: ModeUkurWo | null;
  /** See `SubUlpTerpilih`. */
  subUlpKirim?: string | null;
}

/** The form that makes a work order for each of several substations. */
export interface IsianBuatWoGardu extends IsianWo {
  gardu: readonly GarduWo[];
}

export const ISIAN_WO_KOSONG: IsianWo = {
  modul: null,
  peranPilihan: null,
  catatan: '',
  tenggat: '',
  prioritas: 'NORMAL',
  alasan: null,
  baris: [],
  waktuUkur: null,
  modeUkur: null,
};

/** What every request for a work order says about the work. */
export interface PayloadWo {
  modul: ModulWo;
  peranPenerima: string;
  catatan: string;
  tenggat: string | null;
  prioritas: PrioritasWo;
  alasan: AlasanWo | null;
  pekerjaan?: PekerjaanWo[];
  waktuUkur?: WaktuUkurWo | null;
  modeUkur?: ModeUkurWo | null;
  /** Absent, the work goes to the sub-ULP of its substation; null, to every one of the ULP. */
  subUlp?: string | null;
}

export type PayloadBuatWoGardu = PayloadWo & { asetGarduIds: string[] };
export type PayloadBuatWoTemuan = PayloadWo & { temuanId: string };

/** What the work itself lacks, as a message, or null. */
function alasanPekerjaanBelum({ modul, catatan, baris }: IsianWo, master: Katalog): string | null {
  if (!catatan.trim()) return 'isi catatan untuk pelaksana';
  return woPakaiPekerjaan(modul) ? alasanBarisBelum(baris, master) : null;
}

function alasanPenerimaBelum({ modul, peranPilihan }: IsianWo): string | null {
  if (!modul) return 'pilih jenis pekerjaan';
  return peranTerpilihWo(modul, peranPilihan) ? null : 'pilih peran penerima';
}

/** Why a form whose place is settled can't be sent yet, or null. */
export const alasanBelumBuatWo = (isian: IsianWo, master: Katalog): string | null =>
  alasanPenerimaBelum(isian) ?? alasanPekerjaanBelum(isian, master);

/** Why the form for substations can't be sent yet, or null. */
export function alasanBelumBuatWoGardu(isian: IsianBuatWoGardu, master: Katalog): string | null {
  const { length } = isian.gardu;
  const tempat =
    length === 0
      ? 'pilih minimal satu gardu'
      : length > MAKS_GARDU_PER_BUAT
        ? `maksimal ${MAKS_GARDU_PER_BUAT} gardu sekali buat`
        : null;
  return alasanPenerimaBelum(isian) ?? tempat ?? alasanPekerjaanBelum(isian, master);
}

/** Null without a kind or a receiver. */
export function susunPayloadWo(isian: IsianWo): PayloadWo | null {
  const { modul, catatan, tenggat, prioritas, alasan, baris, waktuUkur, modeUkur, subUlpKirim } = isian;
  const peranPenerima = peranTerpilihWo(modul, isian.peranPilihan);
  if (!modul || !peranPenerima) return null;
  return {
    modul,
    peranPenerima,
    catatan: catatan.trim(),
    tenggat: tenggat || null,
    prioritas,
    alasan,
    ...(woPakaiPekerjaan(modul) && { pekerjaan: pekerjaanDariBaris(baris) }),
    ...(modulPakaiWaktuUkur(modul) && { waktuUkur }),
    ...(modulPakaiModeUkur(modul) && { modeUkur }),
    ...(peranPenerima === PERAN_BERSUB_ULP && subUlpKirim !== undefined && { subUlp: subUlpKirim }),
  };
}

/** Null while there is a reason not to send. */
export function susunPayloadBuatWoGardu(isian: IsianBuatWoGardu, master: Katalog): PayloadBuatWoGardu | null {
  const payload = alasanBelumBuatWoGardu(isian, master) === null ? susunPayloadWo(isian) : null;
  return payload && { ...payload, asetGarduIds: [...new Set(isian.gardu.map(({ id }) => id))] };
}

const MAKS_KODE = 5;

export function sebutKode(rows: readonly { kode: string }[]): string {
  const sisa = rows.length - MAKS_KODE;
  const kode = rows.slice(0, MAKS_KODE).map((satu) => satu.kode);
  return gabungTeks(' dan ', [kode.join(', '), sisa > 0 && `${sisa} lainnya`]);
}

/** What the user is told after a creation, also when nobody will get the work. */
export function ringkasanWoDibuat(
  rows: readonly Pick<WoDibuat, 'kode' | 'penerimaAktif'>[],
  peran: string | null,
): { judul: string; pesan: string } {
  const judul = rows.length === 1 ? `${rows[0]!.kode} dibuat` : `${rows.length} Work Order dibuat`;
  const tanpa = rows.filter(({ penerimaAktif }) => penerimaAktif === 0);
  if (tanpa.length === 0) return { judul, pesan: 'Sudah dikirim ke tim penerima.' };
  const syarat = gabungTeks(', ', ['aktif', 'wilayah', peran === PERAN_BERSUB_ULP && 'sub ULP']);
  return {
    judul,
    pesan: `WO ${sebutKode(tanpa)} belum punya penerima aktif. Periksa akun peran ${labelPeranPenerima(peran)} di wilayah itu (${syarat}).`,
  };
}
