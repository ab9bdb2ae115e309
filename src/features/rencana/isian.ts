import { adalahRow } from './aturan';
import type { JendelaRencana, RencanaKerja } from './rekaman';

/** The values of the plan form, and the body of what it saves. */
export interface IsiRencana {
  pekerjaan: string;
  tim: string;
  tanggalMulai: string;
  tanggalSelesai: string;
  /** The units' labels, not their keys. */
  up3: string;
  ulp: string;
  penyulang: string;
  zona: string;
  segmen: string;
  task: string;
  statusPadam: string;
  keterangan: string;
}

export const formKosong = (hari: string): IsiRencana => ({
  pekerjaan: '',
  tim: '',
  tanggalMulai: hari,
  tanggalSelesai: hari,
  up3: '',
  ulp: '',
  penyulang: '',
  zona: '',
  segmen: '',
  task: '',
  statusPadam: 'TANPA_PADAM',
  keterangan: '',
});

type Wilayah = JendelaRencana['wilayah'];

/** A new plan on a day. Its units are filled in when the filter, or the user's rights, leave only one. */
export function isianBaru(hari: string, { up3, ulp }: Wilayah, ulpTersaring: string | null): IsiRencana {
  const milikUlp = ulp.find(({ key }) => key === ulpTersaring) ?? (ulp.length === 1 ? ulp[0] : undefined);
  if (!milikUlp) return { ...formKosong(hari), up3: up3.length === 1 ? up3[0]!.label : '' };
  const { up3Key, label } = milikUlp;
  return { ...formKosong(hari), up3: up3.find(({ key }) => key === up3Key)?.label ?? up3Key, ulp: label };
}

export function isianDari(rencana: RencanaKerja, { up3 }: Wilayah): IsiRencana {
  const { pekerjaan, tim, tanggalMulai, tanggalSelesai, penyulang, zona, segmen, task, statusPadam } = rencana;
  return {
    pekerjaan,
    tim,
    tanggalMulai,
    tanggalSelesai,
    penyulang,
    zona,
    segmen,
    task,
    statusPadam,
    up3: up3.find(({ key }) => key === rencana.up3Key)?.label ?? rencana.up3 ?? rencana.up3Key ?? '',
    ulp: rencana.ulp ?? rencana.ulpKey ?? '',
    keterangan: rencana.keterangan,
  };
}

const JALUR = ['penyulang', 'zona', 'segmen'] as const;

/**
 * The form without what it hides: the task of work on a line, or the line of all other work. What the plan has had there since
 * before `awal` stays, as long as its kind does.
 */
export function tanpaTersembunyi(isi: IsiRencana, awal: IsiRencana): IsiRencana {
  const diJalur = adalahRow(isi.pekerjaan);
  const sejenis = diJalur === adalahRow(awal.pekerjaan);
  const dibuang = (diJalur ? (['task'] as const) : JALUR).filter((nama) => !sejenis || isi[nama] !== awal[nama]);
  return { ...isi, ...Object.fromEntries(dibuang.map((nama) => [nama, ''])) };
}

/** What has to be sent: without blanks at the ends, and "ROW" as the server writes it. */
export function rapikanIsian(isi: IsiRencana): IsiRencana {
  const rapi = Object.fromEntries(Object.entries(isi).map(([nama, nilai]) => [nama, String(nilai).trim()]));
  const hasil = { ...isi, ...rapi };
  return adalahRow(hasil.pekerjaan) ? { ...hasil, pekerjaan: 'ROW' } : hasil;
}

/** The first thing that is missing, or null. */
export function periksaIsian(mentah: IsiRencana): string | null {
  const isi = rapikanIsian(mentah);
  if (!isi.pekerjaan) return 'Pilih jenis pekerjaan.';
  if (!isi.tim) return 'Isi tim pelaksana.';
  if (!isi.tanggalMulai) return 'Pilih tanggal mulai.';
  if (!isi.tanggalSelesai) return 'Pilih tanggal selesai.';
  if (isi.tanggalSelesai < isi.tanggalMulai) return 'Tanggal selesai tidak boleh sebelum tanggal mulai.';
  if (!isi.up3) return 'Pilih UP3.';
  if (!isi.ulp) return 'Pilih ULP.';
  if (adalahRow(isi.pekerjaan)) return isi.penyulang ? null : 'Pilih penyulang.';
  return isi.task ? null : 'Isi task yang dikerjakan.';
}
