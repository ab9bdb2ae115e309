import { type Random } from '../../../demo/random';
import { type Langkah, type StatusLaporan } from '../laporan';

export interface Petugas {
  id: string;
  name: string;
  email: string;
  role: string;
}

type Tindakan = [action: string, to: StatusLaporan];

const BUAT: Tindakan = ['create', 'DRAFT'];
const AJUKAN: Tindakan = ['submit_new', 'PENDING'];
const TOLAK: Tindakan = ['reject', 'REJECT'];

/** How a report comes to its status. */
const PERJALANAN: Record<StatusLaporan, Tindakan[]> = {
  DRAFT: [BUAT],
  PENDING: [BUAT, AJUKAN],
  REJECT: [BUAT, AJUKAN, TOLAK],
  REVISION: [BUAT, AJUKAN, TOLAK, ['submit_revision', 'REVISION']],
  CLOSED: [BUAT, AJUKAN, ['approve', 'CLOSED']],
};
const ALASAN = [
  'Foto sesudah buram, mohon diganti.',
  'Jumlah belum sesuai dengan foto.',
  'Lokasi tidak cocok dengan segmen yang dipilih.',
];

const MENIT = 60_000;

interface Asal {
  dibuat: number;
  sekarang: number;
  pembuat: Petugas;
  pemimpin: Petugas;
  random: Random;
}

/** From when the report was written until at most now, with hours between a step and the answer to it. */
export function buatRiwayat(status: StatusLaporan, asal: Asal): Langkah[] {
  const { dibuat, sekarang, pembuat, pemimpin, random } = asal;
  let waktu = dibuat;
  let from: StatusLaporan | null = null;
  return PERJALANAN[status].map(([action, to], urutan) => {
    const oleh = action === 'reject' || action === 'approve' ? pemimpin : pembuat;
    const langkah = {
      seq: urutan + 1,
      action,
      via: urutan === 0 ? 'mobile-offline' : 'mobile',
      at: new Date(waktu).toISOString(),
      by: oleh.id,
      byName: oleh.name,
      byEmail: oleh.email,
      byRole: oleh.role,
      from,
      to,
      note: action === 'reject' ? random.pick(ALASAN) : null,
    };
    waktu = Math.min(sekarang, waktu + (urutan === 0 ? 10 : 120 + random.next() * 1200) * MENIT);
    from = to;
    return langkah;
  });
}
