import { fmtAngka, persen } from '@/shared/util/angka';
import { namaRapi } from '@/shared/util/nama-rapi';
import { gabungTeks } from '@/shared/util/teks';

import type { KunciBagian } from './bagian-buku';
import { fmtKm, namaZona } from './format';
import type { BukuPenyulang } from './rekaman';

const n = fmtAngka;

/** One thing that stands out in a book. */
export interface Sorotan {
  /** Stands in bold, and leads to the section. */
  tebal: string;
  sisa: string;
  ke?: KunciBagian;
}

type Aturan = (buku: BukuPenyulang) => Sorotan | null;

/** Only a user who may see outages, in a period that had some. */
const adaGangguan = ({ gangguan }: BukuPenyulang) => (gangguan && gangguan.total > 0 ? gangguan : null);

const sebabGangguan: Aturan = (buku) => {
  const gangguan = adaGangguan(buku);
  const [pertama, kedua] = gangguan?.perKategori ?? [];
  if (!gangguan || !pertama) return null;
  const sebab = kedua ? [pertama, kedua] : [pertama];
  const jumlah = sebab.reduce((total, satu) => total + satu.n, 0);
  const [indikasi] = gangguan.perIndikasi;
  const relay = indikasi ? `; indikasi relay terbanyak ${indikasi.label} (${n(indikasi.n)} kejadian)` : '';
  return {
    tebal: `${persen(jumlah, gangguan.total)} gangguan berkategori ${sebab.map(({ nama }) => namaRapi(nama)).join(' dan ')}.`,
    sisa: `${sebab.map((satu) => `${namaRapi(satu.nama)} ${n(satu.n)}`).join(' · ')} dari ${n(gangguan.total)} kejadian${relay}.`,
    ke: 'gangguan',
  };
};

/** How often trees are cut where the power fails most. */
function rowDiZona({ row }: BukuPenyulang, zona: string): string {
  if (!row) return '';
  const peringkat = row.perZona.filter((satu) => satu.zona.trim() !== '');
  const letak = peringkat.findIndex((satu) => satu.zona.toUpperCase() === zona.toUpperCase());
  const laporan = n(peringkat[letak]?.laporan ?? 0);
  const nama = namaZona(zona);
  if (letak < 0) return ` Belum ada laporan ROW di ${nama} pada periode ini.`;
  if (letak === 0) return ` ${nama} juga zona dengan laporan ROW terbanyak (${laporan}).`;
  if (letak > 5) return ` ${nama} tidak masuk enam besar laporan ROW.`;
  return ` Laporan ROW di ${nama}: ${laporan} (peringkat ${letak + 1}).`;
}

const zonaGangguan: Aturan = (buku) => {
  const gangguan = adaGangguan(buku);
  const zona = gangguan?.perZona.filter((satu) => satu.zona.trim() !== '').slice(0, 2) ?? [];
  const [pertama] = zona;
  if (!gangguan || !pertama || buku.penyulang.zona !== '') return null;
  const jumlah = zona.reduce((total, satu) => total + satu.n, 0);
  const bagian = `${n(jumlah)} dari ${n(gangguan.total)} kejadian (${persen(jumlah, gangguan.total)}).`;
  return {
    tebal: `${zona.map((satu) => namaZona(satu.zona)).join(' dan ')} paling sering padam.`,
    sisa: bagian + rowDiZona(buku, pertama.zona),
    ke: 'zona',
  };
};

const tanpaFoto: Aturan = (buku) => {
  const gangguan = adaGangguan(buku);
  if (!gangguan || gangguan.menungguEviden === 0) return null;
  return {
    tebal: `${n(gangguan.menungguEviden)} kejadian belum berfoto.`,
    sisa: `Dari ${n(gangguan.total)} gangguan pada periode ini (Pantau Eviden di halaman Gangguan).`,
    ke: 'gangguan',
  };
};

const temuanTerbuka: Aturan = ({ temuan: { terbuka, perSegmen, tertua } }) => {
  if (terbuka === 0) return null;
  const [terbanyak] = perSegmen;
  const [tua] = tertua;
  const tempat = terbanyak?.segmen ? namaRapi(terbanyak.segmen) : 'temuan tanpa segmen';
  const apa = tua?.item && gabungTeks(', ', [namaRapi(tua.item), namaRapi(tua.segmen)]);
  const bagian = gabungTeks('; ', [
    terbanyak && `terbanyak di ${tempat} (${n(terbanyak.n)})`,
    tua && tua.umurHari !== null && `tertua${apa ? ` (${apa})` : ''} sudah ${n(tua.umurHari)} hari`,
  ]);
  return { tebal: `${n(terbuka)} temuan masih terbuka`, sisa: `${bagian && `— ${bagian}`}.`, ke: 'temuan' };
};

const menungguPersetujuan: Aturan = ({ row, p0 }) => {
  const menunggu = (row?.menunggu ?? 0) + (p0?.menunggu ?? 0);
  if (menunggu === 0) return null;
  const bagian = (nama: string, blok: BukuPenyulang['p0']) =>
    blok && blok.menunggu > 0 && `${nama} ${n(blok.menunggu)} dari ${n(blok.laporan)}`;
  return {
    tebal: `${n(menunggu)} laporan pemeliharaan menunggu persetujuan.`,
    sisa: `${gabungTeks(' · ', [bagian('P0', p0), bagian('ROW', row)])}.`,
    ke: 'pemeliharaan',
  };
};

const woTerlambat: Aturan = ({ workOrder }) =>
  workOrder && workOrder.terlambat > 0
    ? {
        tebal: `${n(workOrder.terlambat)} WO lewat tenggat`,
        sisa: `dari ${n(workOrder.berjalan)} yang masih berjalan.`,
        ke: 'temuan',
      }
    : null;

const bebanGardu: Aturan = ({ gardu }) => {
  if (!gardu || gardu.total === 0) return null;
  const { total, terukur, tidakSeimbang, unbalanceDihitung, beban } = gardu;
  if (terukur === 0) {
    return { tebal: 'Belum ada pengukuran beban', sisa: `untuk ${n(total)} gardu penyulang ini.`, ke: 'gardu' };
  }
  const belum = total - terukur;
  const sisa = belum > 0 ? `; ${n(belum)} dari ${n(total)} gardu belum punya pengukuran` : '';
  return {
    tebal: `${n(tidakSeimbang)} dari ${n(unbalanceDihitung)} gardu 3 fasa terukur tidak seimbang (> 20%).`,
    sisa: `${n(beban.super)} gardu di atas 100% kapasitas, ${n(beban.under)} di bawah 30%${sisa}.`,
    ke: 'gardu',
  };
};

const cakupanInspeksi: Aturan = ({ inspeksi, penyulang: { jumlahSegmen } }) =>
  inspeksi && jumlahSegmen > 0
    ? {
        tebal: `Inspeksi menyentuh ${n(inspeksi.segmenDikunjungi)} dari ${n(jumlahSegmen)} segmen`,
        sisa: `pada periode ini (${n(inspeksi.sesi)} sesi).`,
      }
    : null;

const pemetaan: Aturan = ({ jaringan: { segmenMaster, segmenTerpetakan, panjangMeter } }) => {
  if (segmenTerpetakan === 0) {
    return {
      tebal: 'Jalur JTM belum dipetakan',
      sisa: '— peta hanya menampilkan gardu dan temuan berkoordinat.',
      ke: 'peta',
    };
  }
  if (segmenMaster <= segmenTerpetakan) return null;
  return {
    tebal: `${n(segmenTerpetakan)} dari ${n(segmenMaster)} segmen sudah punya garis`,
    sisa: `(${fmtKm(panjangMeter)}); sisanya belum terpetakan.`,
    ke: 'peta',
  };
};

const ATURAN = [
  sebabGangguan,
  zonaGangguan,
  tanpaFoto,
  temuanTerbuka,
  menungguPersetujuan,
  woTerlambat,
  bebanGardu,
  cakupanInspeksi,
  pemetaan,
];

/** What stands out in a book, in plain sentences. */
export const susunSorotan = (buku: BukuPenyulang): Sorotan[] => ATURAN.flatMap((aturan) => aturan(buku) ?? []);
