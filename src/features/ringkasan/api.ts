import { normalisasiDaftarTugas } from '@/features/work-order/tugas/item';
import { apiClient } from '@/shared/api/client';
import { jawabanBerdaftar } from '@/shared/api/daftar-jawaban';

import type { ModulPemeliharaan } from './aturan/modul';
import {
  bacaCakupan,
  bacaDaftarUlp,
  bacaRingkasanModul,
  bacaRingkasanTemuan,
  bacaRingkasanTugas,
  bacaSaluran,
  bacaTemuanSaya,
  bacaTugasMenunggu,
} from './rekaman';

/** Days, both included. Missing ones are no limit. */
export interface PeriodeRingkasan {
  from?: string;
  to?: string;
}

export interface SaringanRingkasan extends PeriodeRingkasan {
  /** The key of a single ULP. */
  ulp?: string;
}

type Params = Readonly<Record<string, string | number | undefined>>;

const ambil = async (jalur: string, params: Params): Promise<unknown> => (await apiClient.get(jalur, { params })).data;

/** Fails for an answer without the list of this name: it would pass for a year without work. */
const ambilDaftar = async (nama: string, jalur: string, params: Params) =>
  jawabanBerdaftar(await ambil(jalur, params), nama);

const KOTAK_TUGAS = '/api/kotak-tugas';
/** With all details, and with the work on the network. */
const LENGKAP = { rinci: 1, jaringan: 1 };

export const ambilRingkasanTemuan = async ({ from, to, ulp }: SaringanRingkasan, objek?: 'JARINGAN' | 'GARDU') =>
  bacaRingkasanTemuan(await ambil('/api/ringkasan/temuan', { from, to, ulp, objek }));

/** The ULPs of the user's area. */
export const ambilDaftarUlp = async ({ from, to }: PeriodeRingkasan) =>
  bacaDaftarUlp(await ambil('/api/temuan/summary', { from, to }));

export const ambilModul = async ({ jalur }: ModulPemeliharaan, { from, to, ulp }: SaringanRingkasan) =>
  bacaRingkasanModul(await ambil(`${jalur}/summary`, { from, to, ulp }));

export const ambilTugas = async (ulp?: string) =>
  bacaRingkasanTugas(await ambil(KOTAK_TUGAS, { ...LENGKAP, limit: 1, ulp }));

export const ambilTugasMenunggu = async (ulp?: string) =>
  bacaTugasMenunggu(await ambil(KOTAK_TUGAS, { ...LENGKAP, limit: 100, ulp, statusTampil: 'MENUNGGU_PERSETUJUAN' }));

/** The open tasks, and the counts of all. Among all rows, finished ones would take the place of new ones. */
export async function ambilTugasSaya() {
  const [{ rows }, ringkasan] = await Promise.all([
    ambilDaftar('rows', KOTAK_TUGAS, { ...LENGKAP, aktif: 1, limit: 200 }),
    ambilTugas(),
  ]);
  return { rows: normalisasiDaftarTugas(rows), ringkasan };
}

/** All segments by their names and lengths. */
export const ambilSaluran = async () =>
  bacaSaluran(await ambilDaftar('lines', '/api/aset-jaringan/lines', { kategori: 'JTM', ringkas: 1, panjang: 1 }));

export const ambilCakupan = async (dari: string, sampai: string) =>
  bacaCakupan(await ambilDaftar('segmen', '/api/inspeksi-rutin/cakupan', { dari, sampai }));

export const ambilTemuanSaya = async ({ from, to }: PeriodeRingkasan) =>
  bacaTemuanSaya(await ambilDaftar('temuan', '/api/temuan', { from, to, light: 1, milik: 'saya', limit: 20_000 }));
