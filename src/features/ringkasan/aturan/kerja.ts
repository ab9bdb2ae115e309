import type { RencanaKerja } from '@/features/rencana/rekaman';
import type { ItemTugas } from '@/features/work-order/tugas/item';
import type { StatusTampil } from '@/features/work-order/tugas/status';
import { fmtAngka } from '@/shared/util/angka';
import { keTanggal } from '@/shared/util/hari';
import { gabungTeks } from '@/shared/util/teks';
import { naik } from '@/shared/util/urutan';

import type { RingkasanTugas } from '../rekaman';
import { hitungPer, titel, type Kelompok } from './angka';
import { adalahAktif, adalahKembali, tenggatDekat } from './tugas';

const FORMAT_HARI = new Intl.DateTimeFormat('id-ID', { weekday: 'short', day: 'numeric', month: 'short' });

/** "2024-03-05" as "Sel, 5 Mar". */
export function labelHari(hari: string): string {
  const tanggal = keTanggal(hari);
  return tanggal ? FORMAT_HARI.format(tanggal) : hari;
}

/** A crew's task box in figures. The server counts all tasks, and the rows are only the first open ones. */
export interface IsiTugas {
  /** Null when the server hasn't counted the tasks. */
  jumlah: JumlahTugas | null;
  total: number | null;
  terlambat: number;
  /** How many reports were sent back. */
  kembali: number;
  aktif: ItemTugas[];
  perJenis: Kelompok[];
  /** By feeder, or by substation where a task names no feeder. */
  perTempat: Kelompok[];
}

interface JumlahTugas {
  baru: number;
  /** Without those whose report was sent back. */
  dikerjakan: number;
  /** Their report waits for the team lead, for the first time or corrected. */
  menunggu: number;
  selesai: number;
}

export function susunTugas(rows: readonly ItemTugas[], ringkasan: RingkasanTugas | null): IsiTugas {
  const aktif = rows.filter(adalahAktif);
  const diServer = (status: StatusTampil) => ringkasan?.statusTampil[status] ?? 0;
  // The server may count returned reports as work in progress, and corrected ones as waiting for the first time.
  const kembali = Math.max(diServer('DIKEMBALIKAN'), rows.filter(adalahKembali).length);
  return {
    jumlah: ringkasan && {
      baru: diServer('DITUGASKAN'),
      dikerjakan: Math.max(0, diServer('DIKERJAKAN') + diServer('DIKEMBALIKAN') - kembali),
      menunggu: diServer('MENUNGGU_PERSETUJUAN') + diServer('REVISI'),
      selesai: diServer('SELESAI'),
    },
    total: ringkasan && ringkasan.total,
    terlambat: ringkasan?.terlambat ?? 0,
    kembali,
    aktif,
    perJenis: hitungPer(aktif, ({ jenisLabel }) => jenisLabel),
    perTempat: hitungPer(aktif, ({ penyulang, kodeGardu }) => titel(penyulang) || kodeGardu),
  };
}

/** The tasks in words. Nothing without the server's count. */
export function kalimatTugas(
  { jumlah, terlambat, kembali, aktif, perJenis, perTempat }: IsiTugas,
  hariIni: string,
): (string | false)[] {
  if (!jumlah) return [];
  const { baru, dikerjakan, menunggu, selesai } = jumlah;
  const semua = baru + dikerjakan + menunggu + kembali;
  const dekat = tenggatDekat(aktif, hariIni);
  const [jenis] = perJenis;
  const [tempat] = perTempat;
  return [
    `Anda memegang ${fmtAngka(semua)} tugas aktif: ${fmtAngka(baru)} baru ditugaskan, ${fmtAngka(dikerjakan)} sedang dikerjakan, ${fmtAngka(menunggu)} menunggu persetujuan.`,
    terlambat > 0
      ? `${fmtAngka(terlambat)} tugas lewat tenggat — kerjakan lebih dulu.`
      : 'Tidak ada tugas yang lewat tenggat.',
    dekat > 0 && `${fmtAngka(dekat)} tugas jatuh tenggat dalam 7 hari ke depan.`,
    kembali > 0 && `${fmtAngka(kembali)} laporan dikembalikan TL dan perlu diperbaiki.`,
    aktif.length < semua &&
      `Rincian di bawah memuat ${fmtAngka(aktif.length)} tugas aktif pertama dari ${fmtAngka(semua)}; daftar lengkap di Work Order.`,
    !!jenis &&
      `Jenis terbanyak: ${jenis.label} (${fmtAngka(jenis.n)} tugas)${tempat ? `; terbanyak di ${tempat.label} (${fmtAngka(tempat.n)})` : ''}.`,
    `Sudah ${fmtAngka(selesai)} tugas selesai dan disetujui.`,
  ];
}

/** The teams' plans of a week, by the day on which they begin. */
export interface IsiRencana {
  rencana: RencanaKerja[];
  perPekerjaan: Kelompok[];
  perTim: Kelompok[];
}

export function susunRencana(rencana: readonly RencanaKerja[]): IsiRencana {
  return {
    rencana: [...rencana].sort((a, b) => naik(a.tanggalMulai, b.tanggalMulai)),
    perPekerjaan: hitungPer(rencana, ({ pekerjaan }) => pekerjaan),
    perTim: hitungPer(rencana, ({ tim }) => tim),
  };
}

export const perluPadam = ({ statusPadam }: RencanaKerja): boolean => statusPadam === 'PADAM';

export function kalimatRencana(
  { rencana, perPekerjaan }: IsiRencana,
  { hariIni, sampai }: { hariIni: string; sampai: string },
): (string | false)[] {
  if (rencana.length === 0) return ['Belum ada rencana kerja tim untuk 7 hari ke depan.'];
  const [terbanyak, ...lain] = perPekerjaan;
  const disusul = lain
    .slice(0, 2)
    .map(({ label, n }) => `${label} ${n}`)
    .join(', ');
  const padam = rencana.filter(perluPadam);
  const [terdekat] = padam;
  const tempat = titel(terdekat?.penyulang);
  return [
    `${fmtAngka(rencana.length)} rencana kerja tim dari ${labelHari(hariIni)} sampai ${labelHari(sampai)}.`,
    !!terbanyak &&
      `Pekerjaan terbanyak ${terbanyak.label} (${fmtAngka(terbanyak.n)} rencana)${disusul && `, disusul ${disusul}`}.`,
    `${fmtAngka(padam.length)} rencana memerlukan padam${terdekat ? ` — yang terdekat ${labelHari(terdekat.tanggalMulai)}${tempat && ` di ${tempat}`}` : ''}.`,
  ];
}

/** When and what: "Sel, 5 Mar – Kam, 7 Mar · Ganti tiang". A plan without a task names its place. */
export function rincianRencana({ tanggalMulai, tanggalSelesai, task, penyulang, zona, segmen }: RencanaKerja): string {
  const sampai = tanggalSelesai !== tanggalMulai && labelHari(tanggalSelesai);
  const isi = task.trim() || gabungTeks(' / ', [penyulang, zona, segmen]) || '—';
  return `${gabungTeks(' – ', [labelHari(tanggalMulai), sampai])} · ${isi}`;
}
