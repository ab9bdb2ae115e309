import { type Account } from '../../accounts/accounts';
import { dalamLingkup } from '../../accounts/lingkup';
import { iso } from '../../demo/waktu';
import { type Terbuka } from '../laporan/hak';
import { modulDari } from '../laporan/keluarga';
import { type Langkah, type StatusLaporan } from '../laporan/laporan';

export interface Notifikasi {
  id: string;
  kategori: string;
  modul: string | null;
  event: string | null;
  judul: string;
  isi: string;
  deepLink: string | null;
  data: Record<string, unknown>;
  dibacaAt: string | null;
  /** How its matter ended, once nothing is left to do. */
  selesai: string | null;
  /** No two notices of a user share it, because it is the cursor of the pages. */
  createdAt: string;
}

/** What a notice says, before it is put into somebody's inbox. */
export type Kabar = Pick<Notifikasi, 'kategori' | 'judul' | 'isi'> & Partial<Notifikasi>;

export const menunggu = (status: StatusLaporan | null) => status === 'PENDING' || status === 'REVISION';

/** The admin may approve everything, but isn't told of it. */
function penyetujuDari(user: Account, { keluarga, laporan }: Terbuka): boolean {
  return user.role !== 'ADMIN' && keluarga.penyetuju.includes(user.role) && dalamLingkup(user, laporan);
}

export const tautanLaporan = ({ nama, laporan }: Terbuka) => `/${nama}/${laporan.id}`;

/** How a submission has ended, by the status that its report went to. */
export function hasilPengajuan(ke: StatusLaporan | null, action: string): string {
  if (action === 'withdraw') return 'ditarik kembali';
  if (ke === null) return 'laporan dihapus';
  return ke === 'CLOSED' ? 'sudah disetujui' : 'sudah ditolak';
}

type Perubahan = Pick<Langkah, 'action' | 'by' | 'byName' | 'note'>;

const JUDUL: Record<string, string | undefined> = {
  submit_new: 'Menunggu persetujuan',
  submit_revision: 'Revisi menunggu persetujuan',
  approve: 'Laporan disetujui',
  reject: 'Laporan ditolak',
  reopen: 'Laporan dibuka kembali',
};

/** What a step of a report tells a user: its approvers hear of a submission, and its author of the verdict. */
export function kabarLaporan(user: Account, terbuka: Terbuka, { action, by, byName, note }: Perubahan): Kabar | null {
  const { nama, keluarga, laporan } = terbuka;
  const judul = JUDUL[action];
  if (!judul || by === user.id) return null;
  if (!(action.startsWith('submit') ? penyetujuDari(user, terbuka) : laporan.createdBy === user.id)) return null;
  return {
    kategori: 'laporan',
    modul: modulDari(nama),
    event: action,
    judul: `${judul} · ${keluarga.label}`,
    isi: `${laporan.idLaporan} oleh ${byName}${note ? `: ${note}` : ''}`,
    deepLink: tautanLaporan(terbuka),
  };
}

/** Puts a notice at the head of an inbox. */
export function masukkan(kotak: Notifikasi[], kabar: Kabar, saat: number): void {
  const sesudah = kotak[0] ? Date.parse(kotak[0].createdAt) + 1 : 0;
  const createdAt = iso(Math.max(saat, sesudah));
  const kosong = { modul: null, event: null, deepLink: null, data: {}, dibacaAt: null, selesai: null };
  kotak.unshift({ id: `n-${kotak.length + 1}`, ...kosong, ...kabar, createdAt });
}
