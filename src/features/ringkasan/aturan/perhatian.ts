import { fmtAngka } from '@/shared/util/angka';
import { DAY_MS } from '@/shared/util/durasi';
import { toInstant } from '@/shared/util/wita';

import type { RingkasanTemuan, RingkasanTugas, TugasMenunggu, UnitUlp } from '../rekaman';
import { hitungPer, modeUlp, pct, terbuka, titel } from './angka';
import type { GangguanRingkas } from './gangguan';
import { laporanUlp, statusLaporan, type ModulBerdata } from './modul';

/** Everything that the leaders' summary shows of one period. What is null couldn't be had. */
export interface DataRingkasan {
  temuan: RingkasanTemuan;
  daftarUlp: UnitUlp[] | null;
  tugas: RingkasanTugas | null;
  /** The first 100 whose report waits for approval. */
  menunggu: TugasMenunggu[] | null;
  gangguan: GangguanRingkas[] | null;
  modul: ModulBerdata[];
}

/** Something that a leader should look at. */
export interface ItemPerhatian {
  kunci: string;
  nada: 'kritis' | 'perhatian';
  /** Orders the items of one tone. */
  bobot: number;
  judul: string;
  rincian: string;
  rute: '/temuan' | '/work-order' | ModulBerdata['rute'];
}

const MAKS_ITEM = 8;

/** A unit or a feeder, with its findings. */
interface Baris {
  kunci: string;
  nama: string;
  buka: number;
  belum: number;
  ditugaskan: number;
  /** Findings on which there is a report. */
  dikerjakan: number;
}

function barisTemuan(temuan: RingkasanTemuan): Baris[] {
  if (modeUlp(temuan)) {
    return temuan.perUlp.map((satu) => ({
      kunci: satu.ulpKey,
      nama: `ULP ${titel(satu.ulp)}`,
      buka: terbuka(satu),
      belum: satu.belum,
      ditugaskan: satu.ditugaskan,
      dikerjakan: satu.menunggu + satu.selesai,
    }));
  }
  return temuan.perPenyulang.map((satu) => ({
    kunci: `${satu.ulpKey}|${satu.penyulang}`,
    nama: titel(satu.penyulang),
    buka: satu.terbuka,
    belum: satu.belum,
    ditugaskan: satu.ditugaskan,
    dikerjakan: satu.menunggu + satu.selesai,
  }));
}

/** A unit or feeder that leaves its findings lying. The gravest fault is told alone. */
function perhatianBaris({ kunci, nama, buka, belum, ditugaskan, dikerjakan }: Baris, ambang: number): ItemPerhatian[] {
  if (buka < ambang) return [];
  if (ditugaskan + dikerjakan === 0) {
    return [
      {
        kunci: `nol-${kunci}`,
        nada: 'kritis',
        bobot: 300 + buka,
        judul: `${nama} belum menindaklanjuti satu pun temuan`,
        rincian: `${fmtAngka(buka)} temuan terbuka, 0 ditugaskan, 0 selesai.`,
        rute: '/temuan',
      },
    ];
  }
  if (belum / buka >= 0.8) {
    return [
      {
        kunci: `belum-${kunci}`,
        nada: 'kritis',
        bobot: 200 + belum,
        judul: `${nama}: ${pct(belum, buka)} temuan belum ditugaskan`,
        rincian: `${fmtAngka(belum)} dari ${fmtAngka(buka)} temuan terbuka masih menunggu didelegasikan.`,
        rute: '/temuan',
      },
    ];
  }
  if (ditugaskan >= ambang && dikerjakan / (ditugaskan + dikerjakan) < 0.05) {
    return [
      {
        kunci: `macet-${kunci}`,
        nada: 'perhatian',
        bobot: 100 + ditugaskan,
        judul: `${nama}: ${fmtAngka(ditugaskan)} temuan ditugaskan tetapi belum dikerjakan`,
        rincian: 'Sudah didelegasikan; belum ada laporan pengerjaan yang masuk.',
        rute: '/work-order',
      },
    ];
  }
  return [];
}

function perhatianUmur({ umur: { gt90 }, status }: RingkasanTemuan): ItemPerhatian[] {
  if (gt90 === 0) return [];
  const buka = terbuka(status);
  const berat = buka > 0 && gt90 / buka >= 0.3;
  return [
    {
      kunci: 'umur',
      nada: berat ? 'kritis' : 'perhatian',
      bobot: berat ? 250 : 50,
      judul: `${fmtAngka(gt90)} temuan berumur lebih dari 90 hari`,
      rincian: `${pct(gt90, buka)} dari temuan yang masih terbuka.`,
      rute: '/temuan',
    },
  ];
}

function perhatianTerlambat(tugas: RingkasanTugas | null): ItemPerhatian[] {
  const terlambat = tugas?.terlambat ?? 0;
  if (terlambat === 0) return [];
  return [
    {
      kunci: 'terlambat',
      nada: 'kritis',
      bobot: 280,
      judul: `${fmtAngka(terlambat)} Work Order lewat tenggat`,
      rincian: 'Tugas yang tenggatnya sudah lewat dan belum selesai.',
      rute: '/work-order',
    },
  ];
}

function hariMenunggu(menunggu: readonly TugasMenunggu[], sekarang: number): number {
  const sejak = menunggu
    .map(({ statusSejak, diperbarui }) => toInstant(statusSejak ?? diperbarui ?? NaN).getTime())
    .filter((saat) => !Number.isNaN(saat));
  return sejak.length > 0 ? Math.floor((sekarang - Math.min(...sejak)) / DAY_MS) : 0;
}

function perhatianMenunggu({ tugas, menunggu, temuan }: DataRingkasan, sekarang: number): ItemPerhatian[] {
  const rows = menunggu ?? [];
  const jumlah = tugas?.statusTampil.MENUNGGU_PERSETUJUAN ?? rows.length;
  if (jumlah === 0) return [];
  const hari = hariMenunggu(rows, sekarang);
  const unit = modeUlp(temuan) ? 'ulp' : 'penyulang';
  const kelompok = hitungPer(rows, (row) => titel(row[unit])).map(({ label, n }) => `${label} ${n}`);
  return [
    {
      kunci: 'menunggu',
      nada: 'perhatian',
      bobot: 90,
      judul: `${fmtAngka(jumlah)} laporan tindak lanjut menunggu persetujuan${hari > 0 ? ` sejak ${fmtAngka(hari)} hari lalu` : ''}`,
      rincian: kelompok.join(' · ') || 'Laporan pelaksana yang menunggu diperiksa TL.',
      rute: '/work-order',
    },
  ];
}

function perhatianPemeliharaan(modul: readonly ModulBerdata[]): ItemPerhatian[] {
  const menunggu = modul
    .map((satu) => ({ ...satu, n: satu.data ? statusLaporan(satu.data).menunggu : 0 }))
    .filter(({ n }) => n > 0)
    .sort((a, b) => b.n - a.n);
  const [terbanyak] = menunggu;
  if (!terbanyak) return [];
  const jumlah = menunggu.reduce((semua, { n }) => semua + n, 0);
  return [
    {
      kunci: 'pemeliharaan-menunggu',
      nada: 'perhatian',
      bobot: 80 + jumlah,
      judul: `${fmtAngka(jumlah)} laporan pemeliharaan menunggu persetujuan`,
      rincian: menunggu.map(({ label, n }) => `${label} ${fmtAngka(n)}`).join(' · '),
      rute: terbanyak.rute,
    },
  ];
}

/** Fewer reports in all don't show that a unit is missing. */
const MIN_LAPORAN_MODUL = 10;

/** Units that have reported nothing in modules where others have. */
function perhatianKosong({ daftarUlp, temuan, modul }: DataRingkasan): ItemPerhatian[] {
  if (!modeUlp(temuan)) return [];
  const unit = daftarUlp ?? temuan.perUlp.map(({ ulpKey, ulp }) => ({ key: ulpKey, label: ulp }));
  return unit.flatMap(({ key, label }) => {
    const kosong = modul.filter(({ data }) => data && data.total >= MIN_LAPORAN_MODUL && laporanUlp(data, key) === 0);
    const [pertama] = kosong;
    if (!pertama) return [];
    return [
      {
        kunci: `pemeliharaan-kosong-${key}`,
        nada: kosong.length >= 3 ? 'kritis' : 'perhatian',
        bobot: 60 + 10 * kosong.length,
        judul: `ULP ${titel(label)} belum melapor ${kosong.length} modul pemeliharaan`,
        rincian: `Tidak ada laporan ${kosong.map((satu) => satu.label).join(', ')} di periode ini, padahal ULP lain melapor.`,
        rute: pertama.rute,
      } satisfies ItemPerhatian,
    ];
  });
}

/** What needs a leader's attention, the gravest first. */
export function susunPerhatian(data: DataRingkasan, sekarang: number): ItemPerhatian[] {
  const { temuan, tugas, modul } = data;
  const ambang = modeUlp(temuan) ? 20 : 10;
  const semua = [
    ...barisTemuan(temuan).flatMap((baris) => perhatianBaris(baris, ambang)),
    ...perhatianUmur(temuan),
    ...perhatianTerlambat(tugas),
    ...perhatianMenunggu(data, sekarang),
    ...perhatianPemeliharaan(modul),
    ...perhatianKosong(data),
  ];
  const kritis = ({ nada }: ItemPerhatian) => (nada === 'kritis' ? 0 : 1);
  return semua.sort((a, b) => kritis(a) - kritis(b) || b.bobot - a.bobot).slice(0, MAKS_ITEM);
}
