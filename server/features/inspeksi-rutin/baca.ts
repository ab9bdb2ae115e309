import * as v from 'valibot';

import { dalamLingkup, kunciUnit } from '../../accounts/lingkup';
import { checkRole } from '../../core/checks';
import { type Feature } from '../../core/feature';
import { bagiPer } from '../../core/kelompok';
import { dalamPeriode, dariSampai } from '../../core/periode';
import { route } from '../../core/router';
import { topologi } from '../jaringan/topologi';
import { type Pemanggil, tolak } from '../laporan/hak';
import { type Temuan } from '../temuan/temuan';
import {
  bukaSesi,
  type HasilRutin,
  PEMBUAT,
  PEMULIH,
  sesiBerjalan,
  type SesiRutin,
  statusKini,
  temuanHasil,
  temuanSesi,
} from './sesi';

const roles = PEMBUAT;
const daftarQuery = v.object({ saya: v.optional(v.literal('1')), ...dariSampai, penyulang: v.optional(v.string()) });
const cakupanQuery = v.object({ tier: v.optional(v.picklist(['1', '2'])), ...dariSampai });

const CELAH_SUSUR_METER = 500;

export function terlihat({ state, user }: Pemanggil): SesiRutin[] {
  return [...state.inspeksiRutin.values()].filter((sesi) => sesi.createdBy === user.id || dalamLingkup(user, sesi));
}

export const kunciSegmen = ({ penyulang, zona, segmen }: Pick<HasilRutin, 'penyulang' | 'zona' | 'segmen'>) =>
  `${penyulang ?? ''}|${zona ?? ''}|${segmen}`.toUpperCase();

type TemuanPer = ReadonlyMap<string | null, Temuan[]>;

export function temuanPerHasil(call: Pemanggil, sesi: readonly SesiRutin[]): TemuanPer {
  const idHasil = new Set(sesi.flatMap(({ hasil }) => hasil.map(({ id }) => id)));
  return bagiPer(temuanHasil(call, idHasil), ({ inspeksiHasilId }) => inspeksiHasilId);
}

function jumlah(hasil: readonly HasilRutin[], temuan: TemuanPer): number {
  return hasil.reduce((total, { id }) => total + (temuan.get(id)?.length ?? 0), 0);
}

function kepala({ hasil, temuanDibatalkan: _, ...sesi }: SesiRutin, temuan: TemuanPer, saat: number) {
  return {
    ...sesi,
    status: statusKini({ ...sesi, hasil, temuanDibatalkan: [] }, saat),
    objek: 'JARINGAN',
    jumlahHasil: hasil.length,
    jumlahTemuan: jumlah(hasil, temuan),
    jumlahSegmen: new Set(hasil.map(kunciSegmen)).size,
  };
}

/** The whole session, as the phone takes it over. */
function rincian(call: Pemanggil, sesi: SesiRutin) {
  const temuan = temuanPerHasil(call, [sesi]);
  const segmen = new Map<string, { hasil: HasilRutin; banyak: number }>();
  for (const hasil of sesi.hasil) {
    const kunci = kunciSegmen(hasil);
    segmen.set(kunci, { hasil, banyak: (segmen.get(kunci)?.banyak ?? 0) + 1 });
  }
  return {
    inspeksi: kepala(sesi, temuan, call.now()),
    hasil: sesi.hasil.map((hasil) => ({
      ...hasil,
      temuan: (temuan.get(hasil.id) ?? []).map(({ id, idLaporan, status, fotoEvidenUrls }) => ({
        id,
        idLaporan,
        status,
        fotoEvidenUrls,
      })),
      temuanDihapus: hasil.kondisi === 'TEMUAN' && hasil.items.length > 0 && !temuan.has(hasil.id),
    })),
    segmen: [...segmen.values()].map(({ hasil, banyak }) => ({
      penyulang: hasil.penyulang,
      zona: hasil.zona,
      segmen: hasil.segmen,
      terbukti: banyak > 1,
    })),
    temuan: [...temuan.values()].flat(),
    celahSusurMeter: CELAH_SUSUR_METER,
  };
}

/** The lines that were patrolled, by their ids, with the sessions that did it. */
function kunjungan(call: Pemanggil, tier: string | undefined) {
  const idLine = new Map([...topologi(call.state.jaringan).ruas.keys()].map((id) => [id.toUpperCase(), id]));
  const per = new Map<string, Set<SesiRutin>>();
  for (const sesi of terlihat(call)) {
    if (sesi.status === 'DIBATALKAN' || (tier && sesi.tier !== Number(tier))) continue;
    for (const hasil of sesi.hasil) {
      const id = idLine.get(kunciSegmen(hasil));
      if (id) per.set(id, (per.get(id) ?? new Set()).add(sesi));
    }
  }
  return per;
}

export const bacaInspeksi: Feature = [
  route('GET /api/inspeksi-rutin', { roles, query: daftarQuery }, ({ query, ...call }) => {
    const { saya, penyulang } = query;
    const diminta = (hasil: HasilRutin) => kunciUnit(hasil.penyulang ?? '') === kunciUnit(penyulang ?? '');
    const semua = terlihat(call).filter(
      ({ createdBy, tanggalInspeksi, hasil }) =>
        (!saya || createdBy === call.user.id) &&
        dalamPeriode(tanggalInspeksi, query) &&
        (!penyulang || hasil.some(diminta)),
    );
    const temuan = temuanPerHasil(call, semua);
    const rows = semua.map((sesi) => {
      const milik = sesi.hasil.filter(diminta);
      const ringkas = kepala(sesi, temuan, call.now());
      return penyulang ? { ...ringkas, hasilPenyulang: milik.length, temuanPenyulang: jumlah(milik, temuan) } : ringkas;
    });
    return { rows };
  }),

  route('GET /api/inspeksi-rutin/aktif', { roles }, (call) => {
    const satu = (tier: 1 | 2) => {
      const sesi = sesiBerjalan(call, tier, call.now());
      return sesi ? rincian(call, sesi) : null;
    };
    return { aktifPerTier: { 1: satu(1), 2: satu(2) } };
  }),

  route('GET /api/inspeksi-rutin/cakupan', { roles, query: cakupanQuery }, ({ query, ...call }) => {
    const segmen = [...kunjungan(call, query.tier)].map(([saluranId, semua]) => {
      const tanggal = [...semua].map(({ tanggalInspeksi }) => tanggalInspeksi).sort();
      const periode = [...semua].filter(({ tanggalInspeksi }) => dalamPeriode(tanggalInspeksi, query));
      const bertemuan = periode.filter(({ hasil }) =>
        hasil.some((satu) => satu.kondisi === 'TEMUAN' && kunciSegmen(satu) === saluranId.toUpperCase()),
      );
      return {
        saluranId,
        terakhir: { tanggalInspeksi: tanggal.at(-1) },
        jumlahPeriode: periode.length,
        adaTemuanPeriode: bertemuan.length,
      };
    });
    return { segmen };
  }),

  route('GET /api/inspeksi-rutin/:id', { roles }, ({ params, ...call }) => rincian(call, bukaSesi(call, params.id))),

  route('DELETE /api/inspeksi-rutin/:id', { roles }, ({ params, ...call }) => {
    const sesi = bukaSesi(call, params.id);
    if (sesi.createdBy !== call.user.id) checkRole(call.user, PEMULIH);
    const temuan = temuanSesi(call, sesi);
    if (sesi.status !== 'DIBATALKAN' || temuan.some(({ status }) => status !== 'CANCELLED')) {
      throw tolak('Batalkan dulu sesi ini dan semua temuannya');
    }
    for (const satu of temuan) Object.assign(satu, { inspeksiHasilId: null, inspeksiAsal: null });
    for (const { id } of sesi.hasil) call.state.hasilInspeksiRutin.delete(id);
    call.state.inspeksiRutin.delete(sesi.id);
    return {};
  }),
];
