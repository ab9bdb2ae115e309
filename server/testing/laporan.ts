import { randomUUID } from 'node:crypto';

import { KELUARGA_LAPORAN, modulDari, type NamaKeluarga } from '../features/laporan/keluarga';
import { type Laporan } from '../features/laporan/laporan';
import { type StandIn } from '../index';
import { deliver, signIn } from './client';

const tempat = { tanggal: '2026-01-05', up3: 'Lawaro', ulp: 'Lawaro Kota' };
const ruas = { ...tempat, penyulang: 'Anggrek', zona: 'Zona 1', segmen: 'Jl. Merdeka' };
const pohon = { ...ruas, statusPadam: 'TANPA PADAM', jenisPohon: 'Mangga', kondisiPekerjaan: ['Cuaca Cerah'] };
const gardu = { ...tempat, kodeGardu: 'LWK0001', garduSnapshot: { id: 'gardu-1', fasa: 3 } };

/** The fields of a valid new report of each family, in the unit where most demo accounts work. */
export const CONTOH_ISIAN: Record<NamaKeluarga, Record<string, unknown>> = {
  'eksekusi-row': { ...pohon, eksekusi: 'PANGKAS', jumlah: 3 },
  'eksekusi-p0': { ...pohon, eksekusi: 'PANGKAS', jumlah: 3, subUlp: 'Lawaro Utara' },
  'kms-row': { ...ruas, tahap: 'Rencana', statusPadam: 'Tanpa Padam', rencanaKms: 1.5 },
  'penebangan-ekstra': { ...pohon, diameter: '10–20 cm', jumlahPohon: 2 },
  'pemeliharaan-jtmr': ruas,
  'pemeliharaan-gardu': gardu,
  'pengukuran-gardu': { ...gardu, r: 10, s: 20, t: 30, ff: 400, data: { waktu: 'Siang' } },
  'penyeimbangan-gardu': { ...gardu, rSebelum: 30, fnSebelum: 220, rSesudah: 20, fnSesudah: 220 },
};

/** Another user's phone, which writes the reports of one family over HTTP. */
export async function pelapor(server: StandIn, username: string, nama: NamaKeluarga) {
  const send = await signIn(server, username);
  const kirim = (aksi: string, resourceId: string, payload: object) =>
    deliver(send, { type: `${modulDari(nama)}.${aksi}`, resourceId, payload, clientActionAt: server.now() });

  return {
    send,

    /** `laporan` is the server's own record, or undefined when the create was refused. */
    async buat(isian: object = {}, anak: object = {}) {
      const id = randomUUID();
      const payload = { [KELUARGA_LAPORAN[nama].bungkus]: { id, ...CONTOH_ISIAN[nama], ...isian }, ...anak };
      return { ...(await kirim('create', id, payload)), laporan: server.state.laporan[nama].get(id) as Laporan };
    },

    ubah: (laporanId: string, changes: object, lain: object = {}) =>
      kirim('edit', laporanId, { laporanId, changes, ...lain }),

    pindahkan: (laporanId: string, langkah: { action: string; targetStatus: string; expectedFrom?: string }) =>
      kirim('workflow_transition', laporanId, { laporanId, ...langkah }),

    putuskan: (id: string, action: 'approve' | 'reject' | 'reopen', note?: string) =>
      send(`PATCH /api/laporan-${nama}/${id}/status`, { action, note }),
  };
}
