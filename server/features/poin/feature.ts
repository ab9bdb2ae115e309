import * as v from 'valibot';

import { dalamLingkup, kunciUnit, ulpMilik } from '../../accounts/lingkup';
import { found } from '../../core/checks';
import { type Feature } from '../../core/feature';
import { bagiPer } from '../../core/kelompok';
import { route } from '../../core/router';
import { periodeQuery, terbaruDulu } from '../laporan/baca';
import { bolehLihat, type Pemanggil } from '../laporan/hak';
import { type Laporan } from '../laporan/laporan';
import { entriPoin, MODUL_BERPOIN, type ModulBerpoin, PEMBACA_POIN, STATUS_DIHITUNG, VERSI_TARIF } from './tarif';

const teks = v.optional(v.string(), '');
const batas = v.optional(v.pipe(v.string(), v.toNumber(), v.integer(), v.minValue(0)), '200');
const papanQuery = v.object({ modul: v.string(), ulp: teks, up3: teks, limit: batas, ...periodeQuery });
const rincianQuery = v.object({ modul: v.string(), userId: teks, ulpPetugas: teks, limit: batas, ...periodeQuery });

/** A board ranks a whole UP3, also for somebody who may open only the reports of one ULP. */
const seUp3 = ({ user }: Pemanggil) => ({ ...user, ulp: user.role === 'ADMIN' ? null : 'ALL', subUlp: null });

const dalamPeriode = ({ from, to }: { from: string; to: string }, { tanggal }: Laporan) =>
  from <= tanggal && tanggal <= to;

const peranPenulis = ({ workflowHistory: [pertama] }: Laporan) => pertama?.byRole ?? '';

function laporanModul({ state }: Pemanggil, { nama }: ModulBerpoin): Laporan[] {
  return [...state.laporan[nama].values()].filter(({ status }) => status !== 'DRAFT');
}

const dihitung = ({ peran }: ModulBerpoin, laporan: Laporan) =>
  STATUS_DIHITUNG.includes(laporan.status) && peran.some((satu) => satu === peranPenulis(laporan));

function susunPapan(modul: ModulBerpoin, semua: readonly Laporan[]) {
  const baris = bagiPer(semua, ({ ulp, createdBy }) => (modul.perUlp ? ulp : createdBy) ?? '');
  return [...baris.values()]
    .map((milik) => {
      const berpoin = milik.filter((satu) => dihitung(modul, satu));
      const entri = berpoin.flatMap((satu) => entriPoin(modul, satu));
      const sejenis = (jenis: string) => berpoin.filter(({ eksekusi }) => eksekusi === jenis).length;
      const { createdBy, createdByName, ulp } = milik[0]!;
      return {
        userId: modul.perUlp ? undefined : createdBy,
        nama: modul.perUlp ? ulp : createdByName,
        petugas: modul.perUlp ? new Set(berpoin.map((satu) => satu.createdBy)).size : undefined,
        poin: Math.round(entri.reduce((jumlah, { poin }) => jumlah + poin, 0) * 100) / 100,
        laporan: berpoin.length,
        pohon: entri.reduce((semuanya, { jumlah }) => semuanya + jumlah, 0),
        pangkas: sejenis('PANGKAS'),
        tebang: sejenis('TEBANG'),
        tanpaPoin: milik.length - berpoin.length,
        berwilayahKhusus: berpoin.filter(({ subUlp }) => modul.wilayahKhusus?.[subUlp ?? '']).length,
      };
    })
    .filter(({ laporan }) => laporan > 0)
    .sort((a, b) => b.poin - a.poin)
    .map((satu, _, urut) => ({ urutan: 1 + urut.findIndex(({ poin }) => poin === satu.poin), ...satu }));
}

export const poin: Feature = [
  route('GET /api/poin/peringkat', { query: papanQuery, roles: PEMBACA_POIN }, ({ query, ...call }) => {
    const modul = found(MODUL_BERPOIN.get(query.modul), 'Modul');
    const pembaca = seUp3(call);
    const diUlp = (ulp: string | null) => !query.ulp || kunciUnit(ulp ?? '') === kunciUnit(query.ulp);
    const semua = laporanModul(call, modul).filter(
      (satu) => dalamPeriode(query, satu) && dalamLingkup(pembaca, satu) && diUlp(satu.ulp),
    );
    const papan = susunPapan(modul, semua);
    const jumlah = (nilai: (baris: (typeof papan)[number]) => number) =>
      papan.reduce((total, baris) => total + nilai(baris), 0);
    return {
      modul: query.modul,
      namaModul: modul.label,
      satuan: modul.perUlp ? 'ulp' : 'petugas',
      bentuk: modul.perItem ? 'item' : 'batang',
      tarifAktif: true,
      peringkat: papan.slice(0, query.limit),
      total: {
        petugas: modul.perUlp ? jumlah(({ petugas }) => petugas || 0) : papan.length,
        laporan: jumlah(({ laporan }) => laporan),
        poin: Math.round(jumlah((baris) => baris.poin) * 100) / 100,
      },
      wilayah: {
        ulp: ulpMilik(pembaca).map(({ ulp }) => ({
          key: kunciUnit(ulp),
          label: ulp,
        })),
      },
      statusDihitung: STATUS_DIHITUNG,
      peranDihitung: modul.peran,
      punyaWilayah: modul.wilayahKhusus !== undefined,
      wilayahKhusus: modul.wilayahKhusus ?? {},
    };
  }),

  route('GET /api/poin/laporan', { query: rincianQuery, roles: PEMBACA_POIN }, ({ query, ...call }) => {
    const { userId, ulpPetugas, limit } = query;
    const modul = found(MODUL_BERPOIN.get(query.modul), 'Modul');
    const pemilik = (satu: Laporan) =>
      ulpPetugas ? kunciUnit(satu.ulp ?? '') === kunciUnit(ulpPetugas) : satu.createdBy === userId;
    const entri = laporanModul(call, modul)
      .filter(
        (satu) => pemilik(satu) && dalamPeriode(query, satu) && dihitung(modul, satu) && bolehLihat(call.user, satu),
      )
      .sort((a, b) => terbaruDulu(a.tanggal, b.tanggal))
      .flatMap((laporan) =>
        entriPoin(modul, laporan).map(({ poin: nilai, isi }) => ({ ...tentang(laporan), ...isi, poin: nilai })),
      );
    return {
      laporan: entri.slice(0, limit),
      namaModul: modul.label,
      bentuk: modul.perItem ? 'item' : 'batang',
      fotoSlug: modul.nama,
      terpotong: entri.length > limit,
      versiTarif: VERSI_TARIF,
    };
  }),
];

function tentang(laporan: Laporan) {
  const { id, idLaporan, tanggal, createdByName, subUlp, collageUrl, fotoSebelumUrls, fotoSesudahUrls } = laporan;
  const banyak = (foto: unknown) => (Array.isArray(foto) ? foto.length : 0);
  return {
    id,
    idLaporan,
    tanggal,
    nama: createdByName,
    subUlp,
    diperbarui: laporan.updatedAt,
    foto: { kolase: !!collageUrl, sebelum: banyak(fotoSebelumUrls), sesudah: banyak(fotoSesudahUrls) },
  };
}
