import * as v from 'valibot';

import { found } from '../../core/checks';
import { type Feature } from '../../core/feature';
import { route } from '../../core/router';
import { records } from '../../core/state';
import { iso } from '../../demo/waktu';
import { peristiwaLaporan } from '../laporan/riwayat';
import { buatKotakMasuk } from './demo';
import { hasilPengajuan, kabarLaporan, masukkan, menunggu, type Notifikasi, tautanLaporan } from './kabar';
import { tindakanUntuk } from './tindakan';

declare module '../../core/state' {
  interface State {
    /** The inbox of each account by its id, newest first. Add to one with `masukkan`. */
    notifikasi: Map<string, Notifikasi[]>;
  }
}

const halaman = v.object({
  limit: v.optional(v.pipe(v.string(), v.toNumber(), v.integer(), v.minValue(1), v.maxValue(100)), '30'),
  sebelum: v.optional(v.pipe(v.string(), v.isoTimestamp())),
});

const belumDibaca = (kotak: Notifikasi[]) => kotak.filter(({ dibacaAt }) => dibacaAt === null).length;

export const notifikasi: Feature = [
  records('notifikasi', (seed) => {
    const semua = [...seed.state.accounts.values()];
    return new Map(semua.map((user) => [user.id, seed.demo ? buatKotakMasuk(user, seed) : []]));
  }),

  route('GET /api/notifikasi', { query: halaman }, ({ state, user, query: { limit, sebelum } }) => {
    const kotak = state.notifikasi.get(user.id) ?? [];
    const rows = kotak.filter(({ createdAt }) => !sebelum || createdAt < sebelum).slice(0, limit);
    return { rows: rows.map((satu) => ({ ...satu, dibaca: satu.dibacaAt !== null })), belumDibaca: belumDibaca(kotak) };
  }),

  route('GET /api/notifikasi/jumlah', {}, ({ state, user }) => ({
    belumDibaca: belumDibaca(state.notifikasi.get(user.id) ?? []),
  })),

  route('GET /api/notifikasi/tindakan', {}, (call) => ({ rows: tindakanUntuk(call, call.user) })),

  route('POST /api/notifikasi/:id/baca', {}, ({ state, user, params, now }) => {
    const satu = state.notifikasi.get(user.id)?.find(({ id }) => id === params.id);
    found(satu, 'Notifikasi').dibacaAt ??= iso(now());
  }),

  route('POST /api/notifikasi/baca-semua', {}, ({ state, user, now }) => {
    for (const satu of state.notifikasi.get(user.id) ?? []) satu.dibacaAt ??= iso(now());
  }),

  peristiwaLaporan.add((peristiwa, { state, user: pelaku, now }) => {
    const { action, from, to, note } = peristiwa;
    const tautan = tautanLaporan(peristiwa);
    for (const user of state.accounts.values()) {
      const kotak = state.notifikasi.get(user.id) ?? [];
      if (menunggu(from) && !menunggu(to)) {
        const pengajuan = kotak.find(({ deepLink, event }) => deepLink === tautan && event?.startsWith('submit'));
        if (pengajuan) pengajuan.selesai ??= hasilPengajuan(to, action);
      }
      const kabar = kabarLaporan(user, peristiwa, { action, note, by: pelaku.id, byName: pelaku.name });
      if (kabar) masukkan(kotak, kabar, now());
    }
  }),
];
