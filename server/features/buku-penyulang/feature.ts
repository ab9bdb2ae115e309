import * as v from 'valibot';

import { PENGAWAS as roles } from '../../accounts/roles';
import { type Feature } from '../../core/feature';
import { bagiPer, hitungPer } from '../../core/kelompok';
import { dariSampai, type Periode } from '../../core/periode';
import { route } from '../../core/router';
import { tanggalWita } from '../../demo/waktu';
import { type Gangguan } from '../gangguan/gangguan';
import { kunciSegmen } from '../inspeksi-rutin/baca';
import { type Pemanggil } from '../laporan/hak';
import { temuanTerlihat } from '../temuan/feature';
import { adalahTerbuka } from '../temuan/temuan';
import {
  blokGangguan,
  blokGardu,
  blokInspeksi,
  blokJaringan,
  blokKms,
  blokP0,
  blokRow,
  blokTemuan,
  blokWorkOrder,
  gangguanMilik,
  laporanMilik,
  titikInspeksi,
} from './blok';
import { type Cakupan, cakupanBuku, dalamCakupan, kunciPenyulang, masterMilik } from './cakupan';

const teks = v.optional(v.string(), '');
const daftarQuery = v.object(dariSampai);
const bukuQuery = v.object({
  penyulang: v.pipe(v.string(), v.nonEmpty()),
  up3: teks,
  zona: teks,
  ...daftarQuery.entries,
});

const unik = (nilai: readonly string[]) => [...new Set(nilai)];

function daftar(call: Pemanggil, periode: Periode) {
  const gangguan = gangguanMilik(call, periode);
  const perGangguan = gangguan && hitungPer(gangguan, kunciPenyulang);
  const perTemuan = hitungPer(temuanTerlihat(call).filter(adalahTerbuka), kunciPenyulang);
  const penyulang = [...bagiPer(masterMilik(call), kunciPenyulang)].map(([kunci, segmen]) => {
    const { penyulangKey, penyulang: nama, up3, up3Key } = segmen[0]!;
    return {
      key: penyulangKey,
      nama,
      up3,
      up3Key,
      ulp: unik(segmen.map(({ ulp }) => ulp)),
      ulpKeys: unik(segmen.map(({ ulpKey }) => ulpKey)),
      zona: unik(segmen.map(({ zona }) => zona)).length,
      segmen: segmen.length,
      gangguan: perGangguan && (perGangguan.get(kunci) ?? 0),
      temuanTerbuka: perTemuan.get(kunci) ?? 0,
    };
  });
  penyulang.sort((a, b) => (b.gangguan ?? 0) - (a.gangguan ?? 0) || a.nama.localeCompare(b.nama));
  return { penyulang, aksesGangguan: gangguan !== null };
}

/** Every month from one day to another, as "2024-03". */
function bulanAntara(dari: string, sampai: string): string[] {
  const bulan: string[] = [];
  const kini = new Date(`${dari.slice(0, 7)}-01`);
  for (; kini.toISOString().slice(0, 10) <= sampai; kini.setUTCMonth(kini.getUTCMonth() + 1)) {
    bulan.push(kini.toISOString().slice(0, 7));
  }
  return bulan;
}

const bulanGangguan = ({ waktuKejadian }: Gangguan) => tanggalWita(Date.parse(waktuKejadian)).slice(0, 7);

function buku(call: Pemanggil, cakupan: Cakupan, diminta: Periode) {
  const bahan = { call, cakupan, periode: diminta };
  const hariIni = tanggalWita(call.now());
  const gangguan = gangguanMilik(call, diminta)?.filter(dalamCakupan(cakupan)) ?? null;
  const row = laporanMilik(bahan, 'eksekusi-row');
  const p0 = laporanMilik(bahan, 'eksekusi-p0');
  const kms = laporanMilik(bahan, 'kms-row');
  const inspeksi = titikInspeksi(bahan);
  const jaringan = blokJaringan(bahan);
  const temuan = temuanTerlihat(call).filter((satu) => adalahTerbuka(satu) && dalamCakupan(cakupan)(satu));

  // Without bounds a book begins with the first thing that it tells of.
  const pertama = [...(gangguan ?? []).map(bulanGangguan), ...(row ?? []).map(({ tanggal }) => tanggal.slice(0, 7))];
  const dari = diminta.dari ?? `${pertama.sort()[0] ?? hariIni.slice(0, 7)}-01`;
  const sampai = diminta.sampai ?? hariIni;

  const { segmenPenyulang, segmen, key, zona } = cakupan;
  const { penyulang: nama, up3 } = segmenPenyulang[0]!;
  const namaZona = unik(segmen.map((satu) => satu.zona));
  const zonaDaftar = unik(segmenPenyulang.map((satu) => satu.zona));
  return {
    penyulang: {
      key,
      nama,
      up3,
      zona,
      zonaDaftar,
      ulp: unik(segmenPenyulang.map(({ ulp }) => ulp)),
      jumlahZona: zonaDaftar.length,
      jumlahSegmen: segmen.length,
    },
    periode: { dari, sampai },
    hariIni,
    jaringan,
    gangguan: gangguan && blokGangguan(gangguan),
    temuan: blokTemuan(bahan),
    workOrder: blokWorkOrder(bahan),
    row: row && blokRow(row),
    p0: p0 && blokP0(p0),
    kms: kms && blokKms(kms),
    gardu: blokGardu(bahan),
    inspeksi: inspeksi && blokInspeksi(inspeksi),
    bulanan: bulanAntara(dari, sampai).map((bulan) => ({
      bulan,
      gangguan: gangguan && gangguan.filter((satu) => bulanGangguan(satu) === bulan).length,
      pohonRow: row && blokRow(row.filter(({ tanggal }) => tanggal.startsWith(bulan))).pohon,
    })),
    perZona: namaZona.map((satu) => {
      const diZona = dalamCakupan({ ...cakupan, zona: satu.toUpperCase() });
      const garis = jaringan.lines.filter((line) => line.zona.toUpperCase() === satu.toUpperCase());
      const padam = gangguan && blokGangguan(gangguan.filter(diZona));
      const laporan = row && blokRow(row.filter(diZona));
      const titik = inspeksi?.periodeIni.filter(({ hasil }) => hasil.zona?.toUpperCase() === satu.toUpperCase());
      return {
        zona: satu,
        segmen: segmen.filter((milik) => milik.zona === satu).length,
        segmenTerpetakan: garis.length,
        panjangMeter: garis.reduce((jumlah, { panjangMeter }) => jumlah + panjangMeter, 0),
        laporanRow: laporan && laporan.laporan,
        pohonRow: laporan && laporan.pohon,
        temuanTerbuka: temuan.filter(diZona).length,
        segmenDiinspeksi: titik ? new Set(titik.map(({ hasil }) => kunciSegmen(hasil))).size : null,
        gangguan: padam && padam.total,
        menitPadam: padam && padam.totalMenit,
      };
    }),
  };
}

/** Counts everything anew from the records, so that a book agrees with the lists. */
export const bukuPenyulang: Feature = [
  route('GET /api/buku-penyulang/daftar', { roles, query: daftarQuery }, ({ query, ...call }) => daftar(call, query)),
  route('GET /api/buku-penyulang', { roles, query: bukuQuery }, ({ query, ...call }) => {
    const { dari, sampai } = query;
    return buku(call, cakupanBuku(call, query), { dari, sampai });
  }),
];
