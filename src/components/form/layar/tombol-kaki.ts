import { Keyboard } from 'react-native';

import type { Form } from '@/shared/form/form';
import { submittedFrom } from '@/shared/form/opening';
import { showDialog } from '@/shared/ui/dialog/dialog';
import { hariIniLokal } from '@/shared/util/hari';
import { todayWita, tulisTanggal } from '@/shared/util/wita';

// A form's buttons lie where the one lay that led to it, and a second tap there lands on them. So they ask first while nobody has
// changed anything in the form.

/** Sends a form. Of the edits, only those ask that hand the report in: a rejected one would go back to its approver uncorrected. */
export function tekanKirim<Isian>({ opening, getState }: Form<Isian>, kirim: () => unknown): void {
  Keyboard.dismiss();
  const { changes, error } = getState();
  const dari = submittedFrom(opening);
  // After a failed submission the changes may be stored already.
  if (!dari || changes > 0 || error !== null) return void kirim();
  const judul = 'Kirim tanpa perubahan?';
  const pesan = 'Belum ada yang diubah di form ini.';
  const ya = { label: 'Kirim', onPress: () => void kirim() };
  const batal = { label: 'Batal', kind: 'cancel' } as const;
  // A draft may well be complete as it is.
  if (dari === 'DRAFT') return showDialog(judul, `${pesan} Isinya akan menunggu persetujuan.`, [batal, ya]);
  // A lead who has just rejected a report may take this for the way to send it back to its author.
  const tujuan = 'Laporan yang ditolak ini akan menunggu persetujuan lagi, bukan kembali ke pembuatnya.';
  showDialog(judul, `${pesan} ${tujuan}`, [ya, { ...batal, utama: true }]);
}

/** Saves a new report as a draft, which also leaves the form. */
export function tekanDraf<Isian>({ getState }: Form<Isian>, simpan: () => void): void {
  Keyboard.dismiss();
  const { changes, draft } = getState();
  // A draft that is stored already can only be saved once more.
  if (changes > 0 || draft) return simpan();
  showDialog('Simpan sebagai draft?', 'Belum ada isian baru di form ini.', [
    { label: 'Lanjut isi', kind: 'cancel' },
    { label: 'Simpan draft', onPress: simpan },
  ]);
}

/**
 * The day of a form if it isn't today: mostly that of yesterday's draft, far above what was still to be filled in. Some forms begin with
 * today in WITA and others with the phone's own, which differ for an hour on a phone in the next zone.
 */
export function hariLain(isian: { tanggal?: unknown; tanggalInspeksi?: unknown }): string | null {
  const tanggal = isian.tanggal ?? isian.tanggalInspeksi;
  return typeof tanggal === 'string' && ![todayWita(), hariIniLokal()].includes(tanggal) ? tulisTanggal(tanggal) : null;
}
