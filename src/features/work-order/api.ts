import { appendFile } from '@/platform/upload';
import { apiClient } from '@/shared/api/client';
import { bukanPesan, jawabanBerdaftar } from '@/shared/api/daftar-jawaban';
import { isServersVerdict, objectAnswer, UNKNOWN_ANSWER, type WriteOptions } from '@/shared/api/http';
import type { Role } from '@/shared/auth/roles';
import { kecilkanUntukUnggah } from '@/shared/media/normalisasi-foto';
import { pathSegment } from '@/shared/offline/server-record';
import { isPlainObject, type PlainObject } from '@/shared/util/json';

import type { PayloadBuatWoGardu, PayloadBuatWoTemuan } from './buat/isian';
import { isPenerimaWo } from './jenis';
import {
  bacaOpsiSubUlp,
  bacaWoDibuat,
  normalisasiDetail,
  normalisasiWorkOrder,
  type DetailWorkOrder,
  type OpsiSubUlpWo,
  type WoDibuat,
  type WorkOrder,
} from './rekaman';
import { STATUS_DITUGASKAN_KE_SAYA } from './status';
import { itemTugasDariWorkOrder, kunciItemTugas, normalisasiDaftarTugas, type ItemTugas } from './tugas/item';
import { BATAS_PER_SUMBER, type CatatanSumber, type HasilKotakTugas, POTONGAN_KOSONG } from './tugas/potongan';
import { statusTampilPemantau, statusTampilUntukServer, type StatusTampil, type SumberTugas } from './tugas/status';
import { bacaUkurAcuan, type UkurAcuan } from './ukur-acuan';

const BATAS_UNGGAH_MS = 60_000;
const MUTU_RUJUKAN = 0.8;
/** How far an observer's box is read, in pages of each source. */
const HALAMAN_PEMANTAU = 8;

const alamat = (id: string, lanjutan = '') => `/api/work-order/${pathSegment(id)}${lanjutan}`;

/** The rows of a list's answer, and its count if it has one. A mere message of the server isn't an empty list. */
function bacaDaftar(data: unknown): { total: number | null; rows: unknown[] } {
  const { total, rows } = jawabanBerdaftar(data, 'rows');
  return { total: typeof total === 'number' ? total : null, rows: rows as unknown[] };
}

async function formFotoRujukan({ uri }: { uri: string }, ids?: readonly string[]): Promise<FormData> {
  const form = new FormData();
  if (ids) form.append('ids', JSON.stringify(ids));
  const kecil = await kecilkanUntukUnggah(uri, MUTU_RUJUKAN);
  await appendFile(form, 'file', { uri: kecil, name: `rujukan-${Date.now()}.jpg`, type: 'image/jpeg' });
  return form;
}

/** An empty answer counts as none: then the work order tells whether the photo has arrived. */
async function unggah(path: string, form: Promise<FormData>): Promise<void> {
  await apiClient.post(path, await form, { timeoutMs: BATAS_UNGGAH_MS, expectsObject: true });
}

const buat = async (payload: PayloadBuatWoGardu | PayloadBuatWoTemuan): Promise<WoDibuat[]> =>
  bacaWoDibuat((await apiClient.post('/api/work-order', payload)).data);

/** None of these is ever queued or tried again by itself. */
export const workOrderApi = {
  async daftar(params: Readonly<Record<string, string | number>> = {}): Promise<{ total: number; rows: WorkOrder[] }> {
    const { total, rows } = bacaDaftar((await apiClient.get('/api/work-order', { params })).data);
    const workOrder = rows.filter(isPlainObject).map(normalisasiWorkOrder);
    return { total: total ?? workOrder.length, rows: workOrder };
  },

  /** An answer that isn't a work order, such as a login page, is a failure: it must not replace the offline copy. */
  async detail(id: string): Promise<DetailWorkOrder> {
    const detail = normalisasiDetail(objectAnswer((await apiClient.get(alamat(id))).data));
    if (!detail.id) throw new Error(UNKNOWN_ANSWER);
    return detail;
  },

  buatDariTemuan: (payload: PayloadBuatWoTemuan): Promise<WoDibuat[]> => buat(payload),

  buatUntukGardu: (payload: PayloadBuatWoGardu): Promise<WoDibuat[]> => buat(payload),

  /** Makes a smaller copy of the photo and sends that. */
  unggahFotoRujukan: (id: string, foto: { uri: string }) => unggah(alamat(id, '/foto'), formFotoRujukan(foto)),

  unggahFotoRujukanMassal: (ids: readonly string[], foto: { uri: string }) =>
    unggah('/api/work-order/foto-massal', formFotoRujukan(foto, ids)),

  async opsiSubUlp(ulp: string): Promise<OpsiSubUlpWo> {
    const { data } = await apiClient.get('/api/work-order/sub-ulp', { params: { ulp } });
    return bacaOpsiSubUlp(bukanPesan(data));
  },

  batal: async (id: string, alasan: string, pilihan?: WriteOptions): Promise<void> => {
    await apiClient.post(alamat(id, '/batal'), { alasan }, pilihan);
  },

  tolak: async (id: string, alasan: string, pilihan?: WriteOptions): Promise<void> => {
    await apiClient.post(alamat(id, '/tolak'), { alasan }, pilihan);
  },
};

/** The approved measurements of a substation: the last ones before a day in WITA, and the newest. */
export async function ambilUkurAcuan(asetGarduId: string, sebelum: string | null): Promise<UkurAcuan> {
  const params = sebelum ? { sebelum } : {};
  return bacaUkurAcuan(
    (await apiClient.get(`/api/aset-gardu/${pathSegment(asetGarduId)}/ukur-acuan`, { params })).data,
  );
}

interface CaraBaca {
  statusTampil?: readonly StatusTampil[];
  maksHalaman?: number;
}

async function ambilHalaman(sumber: SumberTugas, offset: number, { statusTampil = [] }: CaraBaca) {
  const params = {
    aktif: 1,
    sumber,
    jaringan: 1,
    limit: BATAS_PER_SUMBER,
    offset,
    ...(statusTampil.length > 0 && { statusTampil: statusTampilUntukServer(statusTampil).join() }),
  };
  return bacaDaftar((await apiClient.get('/api/kotak-tugas', { params })).data);
}

interface IsiSumber {
  rows: ItemTugas[];
  total: number;
  /** Undefined when the answer lacked its count: then it doesn't say whether the box holds more. */
  catatan: CatatanSumber | undefined;
}

async function ambilSumber(sumber: SumberTugas, cara: CaraBaca): Promise<IsiSumber> {
  const pertama = await ambilHalaman(sumber, 0, cara);
  const diterima = pertama.rows.length;
  const total = pertama.total ?? diterima;
  const halaman =
    diterima < BATAS_PER_SUMBER ? 1 : Math.min(cara.maksHalaman ?? 1, Math.ceil(total / BATAS_PER_SUMBER));
  const lanjutan = Array.from({ length: Math.max(0, halaman - 1) }, (_, ke) =>
    ambilHalaman(sumber, (ke + 1) * BATAS_PER_SUMBER, cara),
  );
  const semua = [pertama, ...(await Promise.all(lanjutan))].flatMap(({ rows }) => normalisasiDaftarTugas(rows));
  // The list may move while it is read, and then a row stands on two pages.
  const perKunci = new Map<string, ItemTugas>();
  for (const item of semua) if (!perKunci.has(kunciItemTugas(item))) perKunci.set(kunciItemTugas(item), item);
  const rows = [...perKunci.values()];
  return { rows, total, catatan: pertama.total === null ? undefined : { total, jumlah: rows.length } };
}

/** What a server without a task box can tell: the work orders of a role that receives some. */
async function daftarLama(role: string | null | undefined): Promise<HasilKotakTugas> {
  const sumber = 'work-order-lama';
  if (!isPenerimaWo(role)) return { total: 0, rows: [], sumber, perSumber: POTONGAN_KOSONG };
  const params = { status: STATUS_DITUGASKAN_KE_SAYA.join(), limit: BATAS_PER_SUMBER };
  const { total, rows } = await workOrderApi.daftar(params);
  const perSumber = { ...POTONGAN_KOSONG, WO: { total, jumlah: rows.length } };
  return { total, rows: rows.map((wo: PlainObject) => itemTugasDariWorkOrder(wo)), sumber, perSumber };
}

export const kotakTugasApi = {
  /** The work that waits for this role, or with `pemantau` all open work of its units. */
  async daftarSaya(role: Role | null | undefined, { pemantau = false } = {}): Promise<HasilKotakTugas> {
    const cara = pemantau ? { statusTampil: statusTampilPemantau(role), maksHalaman: HALAMAN_PEMANTAU } : {};
    try {
      const [wo, temuan] = await Promise.all([ambilSumber('WO', cara), ambilSumber('TEMUAN', cara)]);
      return {
        total: wo.total + temuan.total,
        rows: [...wo.rows, ...temuan.rows],
        sumber: 'kotak-tugas',
        perSumber: { WO: wo.catatan, TEMUAN: temuan.catatan },
      };
    } catch (galat) {
      // A gateway's 404 says nothing about the server, and an observer would see an empty box.
      if (isServersVerdict(galat, 404)) return daftarLama(role);
      throw galat;
    }
  },
};
