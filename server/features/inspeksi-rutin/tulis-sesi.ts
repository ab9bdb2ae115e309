import { checkRole } from '../../core/checks';
import { type Feature } from '../../core/feature';
import { mutation } from '../../core/mutation';
import { iso, tanggalWita } from '../../demo/waktu';
import { type Pemanggil, periksaSebutan, tolak } from '../laporan/hak';
import { tambahLangkah } from '../laporan/riwayat';
import { nomorLaporan } from '../laporan/tulis';
import { batalkan } from '../temuan/perbarui';
import {
  batalSchema,
  hapusSchema,
  lanjutSchema,
  mulaiSchema,
  pulihkanSchema,
  selesaiSchema,
  ubahSchema,
} from './isian';
import {
  bukaUntukDiubah,
  MUNDUR_HARI,
  PEMBUAT,
  PEMULIH,
  selisihHari,
  sesiBerjalan,
  type SesiRutin,
  statusKini,
  temuanSesi,
} from './sesi';

const roles = PEMBUAT;
const TEBAKAN_MULAI = 'that a session which was deleted is made anew by a start with its old id';
export const kodeSesi = (ulp: string, nomor: number) => nomorLaporan({ kode: 'INS' }, ulp, nomor);

/** The same call as if the session's own officer had made it. */
const sebagaiPemilik = (call: Pemanggil, { createdBy }: SesiRutin): Pemanggil => ({
  ...call,
  user: call.state.accounts.get(createdBy)!,
});

export const tulisSesi: Feature = [
  mutation('inspeksi_rutin.mulai', { payload: mulaiSchema, roles, guess: TEBAKAN_MULAI }, ({ payload, ...call }) => {
    const { state, user, clientActionAt, resourceId } = call;
    const { tier = 1, alat = [], ...isi } = payload.inspeksi;
    periksaSebutan(user, isi);
    if (isi.id !== resourceId) throw tolak('Id sesi tidak cocok');
    if (state.inspeksiRutin.has(isi.id)) throw tolak('Sesi ini sudah ada');
    if (isi.sumber === 'HP' && sesiBerjalan(call, tier, clientActionAt)) {
      throw tolak(`Masih ada sesi Tier ${tier} yang berjalan`);
    }
    const saat = iso(call.now());
    state.inspeksiRutin.set(isi.id, {
      ...isi,
      tier,
      alat,
      idLaporan: kodeSesi(isi.ulp, ++state.nomorInspeksiRutin),
      status: 'AKTIF',
      selesaiAt: null,
      dilanjutkanAt: null,
      catatan: null,
      alasanBatal: null,
      temuanDibatalkan: [],
      hasil: [],
      createdBy: user.id,
      createdByName: user.name,
      createdAt: saat,
      updatedAt: saat,
    });
  }),

  mutation('inspeksi_rutin.selesai', { payload: selesaiSchema, roles }, ({ payload, ...call }) => {
    const { sesi } = bukaUntukDiubah(call, payload.inspeksiId, payload.alasan);
    if (sesi.status !== 'AKTIF') throw tolak('Sesi ini sudah berakhir');
    const hariIni = tanggalWita(call.clientActionAt);
    const susulanLama = sesi.sumber === 'WEB' && sesi.tanggalInspeksi !== hariIni;
    const { selesaiAt, catatan = sesi.catatan } = payload;
    const status = susulanLama ? 'DITUTUP_OTOMATIS' : 'SELESAI';
    Object.assign(sesi, { status, selesaiAt, catatan, updatedAt: iso(call.now()) });
  }),

  mutation('inspeksi_rutin.lanjut', { payload: lanjutSchema, roles }, ({ payload, ...call }) => {
    const { sesi } = bukaUntukDiubah(call, payload.inspeksiId, payload.alasan);
    const { clientActionAt } = call;
    const status = statusKini(sesi, clientActionAt);
    const umur = selisihHari(tanggalWita(clientActionAt), sesi.tanggalInspeksi);
    const bisa = status === 'SELESAI' || status === 'DITUTUP_OTOMATIS';
    if (!bisa || sesi.sumber === 'WEB' || umur < 0 || umur > MUNDUR_HARI)
      throw tolak('Sesi ini tidak bisa dilanjutkan');
    if (sesiBerjalan(sebagaiPemilik(call, sesi), sesi.tier, clientActionAt)) {
      throw tolak(`Masih ada sesi Tier ${sesi.tier} yang berjalan`);
    }
    Object.assign(sesi, {
      status: 'AKTIF',
      selesaiAt: null,
      dilanjutkanAt: payload.lanjutAt,
      updatedAt: iso(call.now()),
    });
  }),

  mutation('inspeksi_rutin.batal', { payload: batalSchema, roles }, ({ payload, ...call }) => {
    const { alasan, batalAt, batalkanTemuan } = payload;
    const { sesi } = bukaUntukDiubah(call, payload.inspeksiId, alasan);
    if (sesi.status === 'DIBATALKAN') throw tolak('Sesi ini sudah dibatalkan');
    const ikut = batalkanTemuan ? temuanSesi(call, sesi).filter(({ status }) => status === 'OPEN') : [];
    for (const satu of ikut) batalkan(satu, { oleh: call.user, saat: call.now() });
    Object.assign(sesi, {
      status: 'DIBATALKAN',
      selesaiAt: sesi.selesaiAt ?? batalAt,
      alasanBatal: alasan,
      temuanDibatalkan: ikut.map(({ id }) => id),
      updatedAt: iso(call.now()),
    });
  }),

  mutation('inspeksi_rutin.pulihkan', { payload: pulihkanSchema, roles }, ({ payload, ...call }) => {
    // Whoever may restore needs no reason, also for an officer's session, and may give any.
    const { sesi } = bukaUntukDiubah(call, payload.inspeksiId, 'pulihkan');
    checkRole(call.user, PEMULIH);
    if (sesi.status !== 'DIBATALKAN') throw tolak('Sesi ini tidak dibatalkan');
    for (const temuan of temuanSesi(call, sesi)) {
      if (temuan.status !== 'CANCELLED' || !sesi.temuanDibatalkan.includes(temuan.id)) continue;
      const langkah = { action: 'reopen', via: 'mobile-offline', to: 'OPEN' } as const;
      tambahLangkah(temuan, langkah, { oleh: call.user, saat: call.now() });
    }
    Object.assign(sesi, {
      status: 'SELESAI',
      alasanBatal: null,
      temuanDibatalkan: [],
      updatedAt: iso(call.now()),
    });
  }),

  mutation('inspeksi_rutin.hapus', { payload: hapusSchema, roles }, ({ payload, ...call }) => {
    const { sesi, milikSendiri } = bukaUntukDiubah(call, payload.inspeksiId, 'hapus');
    if (sesi.hasil.length > 0) throw tolak('Sesi ini sudah punya hasil');
    if (sesi.status === 'DIBATALKAN') throw tolak('Sesi ini sudah dibatalkan');
    if (!milikSendiri && statusKini(sesi, call.clientActionAt) === 'AKTIF') throw tolak('Sesi ini masih berjalan');
    call.state.inspeksiRutin.delete(sesi.id);
  }),

  mutation('inspeksi_rutin.ubah', { payload: ubahSchema, roles }, ({ payload, ...call }) => {
    const { inspeksiId, alasan, ...isi } = payload;
    const { sesi } = bukaUntukDiubah(call, inspeksiId, alasan);
    if (sesi.status === 'DIBATALKAN') throw tolak('Sesi ini sudah dibatalkan');
    Object.assign(sesi, isi, { updatedAt: iso(call.now()) });
  }),
];
