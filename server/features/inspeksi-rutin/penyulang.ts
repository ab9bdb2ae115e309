import * as v from 'valibot';

import { kunciUnit } from '../../accounts/lingkup';
import { type Feature } from '../../core/feature';
import { bagiPer } from '../../core/kelompok';
import { dalamPeriode, dariSampai } from '../../core/periode';
import { route } from '../../core/router';
import { records } from '../../core/state';
import { type Pemanggil } from '../laporan/hak';
import { type Temuan } from '../temuan/temuan';
import { kunciSegmen, temuanPerHasil, terlihat } from './baca';
import { type HasilRutin, PEMBUAT, type SesiRutin } from './sesi';

declare module '../../core/state' {
  interface State {
    /** How many results, and how many findings, one answer about a feeder holds. */
    batasRincianPenyulang: number;
  }
}

interface Titik {
  sesi: SesiRutin;
  hasil: HasilRutin;
}

const kondisi = (titik: readonly Titik[], dicari: HasilRutin['kondisi']) =>
  titik.filter(({ hasil }) => hasil.kondisi === dicari).length;

const sesiDari = (titik: readonly Titik[]) => [...new Set(titik.map(({ sesi }) => sesi))];

/** One segment, with its last patrol of all and its figures of the period. */
function statistik(titik: readonly Titik[], dalam: (titik: Titik) => boolean) {
  const { zona, segmen, segmenTerdaftar } = titik[0]!.hasil;
  const terakhir = sesiDari(titik).reduce((a, b) => (b.tanggalInspeksi > a.tanggalInspeksi ? b : a));
  const periodeIni = titik.filter(dalam);
  return {
    kunci: kunciSegmen(titik[0]!.hasil),
    zona,
    segmen,
    segmenTerdaftar,
    terakhir: {
      inspeksiId: terakhir.id,
      idLaporan: terakhir.idLaporan,
      tanggalInspeksi: terakhir.tanggalInspeksi,
      createdByName: terakhir.createdByName,
      adaTemuan: titik.some(({ sesi, hasil }) => sesi === terakhir && hasil.kondisi === 'TEMUAN'),
    },
    kunjunganPeriode: sesiDari(periodeIni).length,
    hasilBaikPeriode: kondisi(periodeIni, 'BAIK'),
    hasilTemuanPeriode: kondisi(periodeIni, 'TEMUAN'),
  };
}

const ringkasTemuan = ({ sesi }: Titik, temuan: Temuan) => ({
  id: temuan.id,
  idLaporan: temuan.idLaporan,
  status: temuan.status,
  objek: temuan.objek,
  deskripsi: temuan.deskripsi,
  zona: temuan.zona,
  segmen: temuan.segmen,
  kodeGardu: temuan.kodeGardu ?? null,
  tanggalInspeksi: sesi.tanggalInspeksi,
  items: temuan.items,
  jumlahFoto: (temuan.fotoUrls as string[]).length,
  updatedAt: temuan.updatedAt,
});

function titikPenyulang(call: Pemanggil, penyulang: string): Titik[] {
  return terlihat(call)
    .filter(({ status }) => status !== 'DIBATALKAN')
    .flatMap((sesi) => sesi.hasil.map((hasil) => ({ sesi, hasil })))
    .filter(({ hasil }) => kunciUnit(hasil.penyulang ?? '') === kunciUnit(penyulang));
}

const query = v.object({ penyulang: v.pipe(v.string(), v.nonEmpty()), ...dariSampai });

export const rincianPenyulang: Feature = [
  records('batasRincianPenyulang', () => 500),

  route('GET /api/inspeksi-rutin/penyulang', { roles: PEMBUAT, query }, ({ query, ...call }) => {
    const batas = call.state.batasRincianPenyulang;
    const dalam = ({ sesi }: Titik) => dalamPeriode(sesi.tanggalInspeksi, query);
    const semua = titikPenyulang(call, query.penyulang);
    const titik = semua.filter(dalam).reverse();
    const perHasil = temuanPerHasil(call, sesiDari(titik));
    const temuan = titik.flatMap((satu) =>
      (perHasil.get(satu.hasil.id) ?? []).map((milik) => ringkasTemuan(satu, milik)),
    );
    const perSegmen = bagiPer(semua, ({ hasil }) => kunciSegmen(hasil));
    return {
      ringkasan: {
        sesi: sesiDari(titik).length,
        hasil: titik.length,
        hasilBaik: kondisi(titik, 'BAIK'),
        hasilTemuan: kondisi(titik, 'TEMUAN'),
        petugas: new Set(titik.map(({ sesi }) => sesi.createdBy)).size,
        temuan: temuan.length,
      },
      hasil: titik.slice(0, batas).map(({ sesi, hasil }) => ({
        id: hasil.id,
        inspeksiId: sesi.id,
        tanggalInspeksi: sesi.tanggalInspeksi,
        petugas: sesi.createdByName,
        kondisi: hasil.kondisi,
        zona: hasil.zona,
        segmen: hasil.segmen,
      })),
      hasilTerpotong: titik.length > batas,
      segmen: [...perSegmen.values()].map((satu) => statistik(satu, dalam)),
      temuan: temuan.slice(0, batas),
      temuanTerpotong: temuan.length > batas,
    };
  }),
];
