import { fmtAngka } from '@/shared/util/angka';

import { pct, terbuka } from './angka';
import type { RingkasanGangguan } from './gangguan';
import { jumlahPemeliharaan } from './modul';
import type { DataRingkasan } from './perhatian';

/** The findings that came in, without cancelled ones. */
export const temuanMasuk = ({ temuan: { status } }: DataRingkasan): number => status.total - status.batal;

/** The period in words: findings, maintenance, outages. What couldn't be had isn't mentioned. */
export function kalimatIkhtisar(data: DataRingkasan, gangguan: RingkasanGangguan | null): string[] {
  const { temuan, modul } = data;
  const { selesai } = temuan.status;
  const masuk = temuanMasuk(data);
  const kalimat = [
    `Temuan ${pct(selesai, masuk, 1)} terselesaikan (${fmtAngka(selesai)} dari ${fmtAngka(masuk)}), ${fmtAngka(terbuka(temuan.status))} masih terbuka.`,
  ];
  const pemeliharaan = modul.length > 0 && jumlahPemeliharaan(modul);
  if (pemeliharaan) {
    const { total, selesai: disetujui } = pemeliharaan;
    kalimat.push(
      `Pemeliharaan ${fmtAngka(total)} laporan dari ${modul.length} modul, ${pct(disetujui, total)} disetujui.`,
    );
  }
  if (gangguan) {
    const { kejadian, penyulangTerdampak, berulang } = gangguan;
    kalimat.push(
      `Gangguan ${fmtAngka(kejadian.length)} kejadian di ${fmtAngka(penyulangTerdampak)} penyulang, ${fmtAngka(berulang.length)} trip berulang.`,
    );
  }
  return kalimat;
}
