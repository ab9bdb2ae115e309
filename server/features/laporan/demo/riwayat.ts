import { type Random } from '../../../demo/random';
import { HARI, iso, keAntaraJam, keJamKerja, MENIT } from '../../../demo/waktu';
import { type Laporan, type StatusLaporan } from '../laporan';
import { type Petugas, tambahLangkah } from '../riwayat';

type Tindakan = [action: string, to: StatusLaporan];

const BUAT: Tindakan = ['create', 'DRAFT'];
const AJUKAN: Tindakan = ['submit_new', 'PENDING'];
const TOLAK: Tindakan = ['reject', 'REJECT'];
const SETUJUI: Tindakan = ['approve', 'CLOSED'];
const DIPERBAIKI: Tindakan[] = [BUAT, AJUKAN, TOLAK, ['edit', 'REJECT'], ['submit_revision', 'REVISION']];
const LANGSUNG_SELESAI = [BUAT, AJUKAN, SETUJUI];

/** The ways by which a report comes to its status. */
const PERJALANAN: Record<StatusLaporan, Tindakan[][]> = {
  DRAFT: [[BUAT], [BUAT, AJUKAN, ['withdraw', 'DRAFT']]],
  PENDING: [[BUAT, AJUKAN]],
  REJECT: [[BUAT, AJUKAN, TOLAK]],
  REVISION: [DIPERBAIKI],
  CLOSED: [...Array.from({ length: 7 }, () => LANGSUNG_SELESAI), [...DIPERBAIKI, SETUJUI]],
};
const ALASAN = [
  'Data belum sesuai dengan kondisi di lapangan, mohon diperiksa lagi.',
  'Angka yang diisi belum cocok dengan berita acara, mohon dihitung ulang.',
  'Keterangan pekerjaan belum lengkap.',
];

interface Asal {
  status: StatusLaporan;
  sekarang: number;
  pembuat: Petugas;
  pemimpin: Petugas;
  random: Random;
}

/** Takes a new report to its status, with up to a day between a step and the answer to it, and all before now. */
export function jalankanRiwayat(laporan: Laporan, { status, sekarang, pembuat, pemimpin, random }: Asal) {
  const perjalanan = random.pick(PERJALANAN[status]);
  // What was measured by night was reported in the evening.
  const malam = keAntaraJam(Date.parse(laporan.createdAt), [18, 21]);
  if (laporan.waktu === 'Malam' && malam < sekarang) laporan.createdAt = iso(malam);
  let saat = Date.parse(laporan.createdAt);
  for (const [action, to] of perjalanan) {
    const isKeputusan = action === 'reject' || action === 'approve';
    const isLambat = isKeputusan || action === 'edit';
    const jeda = isLambat ? (30 + random.next() * 1200) * MENIT : MENIT;
    const sebelumnya = saat;
    if (action !== 'create') saat += Math.floor(Math.min(jeda, (sekarang - saat) / 3));
    // Nobody decides at night, unless it is night now.
    const dinas = [saat, saat + HARI].map(keJamKerja).find((calon) => calon > sebelumnya && calon < sekarang);
    if (isLambat && dinas) saat = dinas;
    const note = action === 'reject' ? random.pick(ALASAN) : null;
    const via = isKeputusan ? 'mobile' : 'mobile-offline';
    tambahLangkah(laporan, { action, to, note, via }, { oleh: isKeputusan ? pemimpin : pembuat, saat });
  }
}
