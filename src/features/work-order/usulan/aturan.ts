import type { Role } from '@/shared/auth/roles';
import type { PlainObject } from '@/shared/util/json';
import { angkaAtauNull, daftarDari, daftarTeks, objekAtauKosong, sebagaiTeks, teksLonggar } from '@/shared/util/nilai';
import { gabungTeks, teksTerisi } from '@/shared/util/teks';

import type { GarduWo } from '../buat/gardu';
import type { AlasanWo } from '../buat/tetapan';
import type { ModulWo } from '../jenis';
import { LABEL_PRIORITAS_WO, type PrioritasWo } from '../status';
import { formatTenggat } from '../teks';

type Teks = string | null;

/** The kinds of work that the server proposes, in the order of the filter. */
export const MODUL_USULAN = ['penyeimbangan_gardu', 'pemeliharaan_gardu'] as const satisfies ModulWo[];
export type ModulUsulan = (typeof MODUL_USULAN)[number];
export const URUT_PRIORITAS_USULAN: readonly PrioritasWo[] = ['DARURAT', 'TINGGI', 'NORMAL'];
export const MAKS_PILIH_USULAN = 40;
const PANJANG_CATATAN = 4000;

const PERAN_USULAN_WO: readonly Role[] = ['TL_ULP', 'TL_UP3', 'KOORDINATOR', 'ADMIN'];
export const bolehUsulanWo = (role: string | null | undefined): boolean =>
  PERAN_USULAN_WO.some((satu) => satu === role);

/** An approved measurement that a proposal rests on. */
export interface UkurUsulan {
  idLaporan: Teks;
  tanggal: string;
  pctUnbalance: number | null;
  pctLoad: number | null;
  vFN: number | null;
}

/** A work order that the server proposes for a substation. */
export interface UsulanWo {
  kunci: string;
  modul: ModulUsulan;
  prioritas: PrioritasWo;
  gardu: Omit<GarduWo, 'kodeGardu'> & { kodeGardu: Teks; kapasitas: number | null };
  /** The faults for which the work is proposed. */
  pemicu: { kode: string; label: string }[];
  keterangan: string[];
  /** The note for the officer, in lines. */
  catatan: string;
  pengukuran: { siang: UkurUsulan | null; malam: UkurUsulan | null };
  /** The measurements as the server knows them. */
  paket: string;
}

export interface DaftarUsulanWo {
  rows: UsulanWo[];
  /** The day since which measurements count. */
  sejak: string;
}

function bacaUkur(nilai: unknown): UkurUsulan | null {
  const isi = objekAtauKosong(nilai);
  if (Object.keys(isi).length === 0) return null;
  return {
    idLaporan: teksTerisi(teksLonggar(isi.idLaporan)),
    tanggal: sebagaiTeks(isi.tanggal),
    pctUnbalance: angkaAtauNull(isi.pctUnbalance),
    pctLoad: angkaAtauNull(isi.pctLoad),
    vFN: angkaAtauNull(isi.vFN),
  };
}

/** Null for a proposal that nothing can be made of. */
function bacaUsulan(isi: PlainObject): UsulanWo | null {
  const kunci = sebagaiTeks(isi.kunci);
  const modul = MODUL_USULAN.find((satu) => satu === isi.modul);
  const gardu = objekAtauKosong(isi.gardu);
  const id = sebagaiTeks(gardu.id);
  if (!kunci || !modul || !id) return null;
  const { siang, malam } = objekAtauKosong(isi.pengukuran);
  return {
    kunci,
    modul,
    prioritas: URUT_PRIORITAS_USULAN.find((satu) => satu === isi.prioritas) ?? 'NORMAL',
    gardu: {
      id,
      kodeGardu: teksTerisi(teksLonggar(gardu.kodeGardu)),
      ulp: teksTerisi(gardu.ulp),
      ulpKey: teksTerisi(gardu.ulpKey),
      subUlp: teksTerisi(gardu.subUlp),
      penyulang: teksTerisi(gardu.penyulang),
      alamat: teksTerisi(gardu.alamat),
      kapasitas: angkaAtauNull(gardu.kapasitas),
    },
    pemicu: daftarDari(isi.pemicu, ({ kode, label }) => ({ kode: sebagaiTeks(kode), label: sebagaiTeks(label) })),
    keterangan: daftarTeks(isi.keterangan),
    catatan: sebagaiTeks(isi.catatan),
    pengukuran: { siang: bacaUkur(siang), malam: bacaUkur(malam) },
    paket: sebagaiTeks(isi.paket),
  };
}

export function bacaDaftarUsulan(jawaban: PlainObject): DaftarUsulanWo {
  return {
    rows: daftarDari(jawaban.rows, bacaUsulan),
    sejak: typeof jawaban.sejak === 'string' ? jawaban.sejak : '',
  };
}

/** What the user has chosen to see; null for all. */
export interface SaringanUsulan {
  modul: ModulUsulan | null;
  prioritas: PrioritasWo | null;
}

export function saringUsulan(rows: readonly UsulanWo[], { modul, prioritas }: SaringanUsulan): UsulanWo[] {
  return rows.filter((b) => (!modul || b.modul === modul) && (!prioritas || b.prioritas === prioritas));
}

/** What each choice would show together with the other filter. */
export function hitungUsulan(rows: readonly UsulanWo[], { modul, prioritas }: SaringanUsulan) {
  const jumlah = (saringan: SaringanUsulan) => saringUsulan(rows, saringan).length;
  return {
    modul: (satu: ModulUsulan) => jumlah({ modul: satu, prioritas }),
    prioritas: (satu: PrioritasWo) => jumlah({ modul, prioritas: satu }),
  };
}

const terpilih = (pilihan: readonly UsulanWo[], { kunci }: UsulanWo) => pilihan.some((satu) => satu.kunci === kunci);

/** Whether a tap may choose a proposal or take it back. All chosen ones are of one kind. */
export function bisaPilihUsulan(b: UsulanWo, pilihan: readonly UsulanWo[]): boolean {
  if (terpilih(pilihan, b)) return true;
  return pilihan.length < MAKS_PILIH_USULAN && (pilihan[0]?.modul ?? b.modul) === b.modul;
}

export function alihUsulan(pilihan: readonly UsulanWo[], b: UsulanWo): readonly UsulanWo[] {
  if (terpilih(pilihan, b)) return pilihan.filter(({ kunci }) => kunci !== b.kunci);
  return bisaPilihUsulan(b, pilihan) ? [...pilihan, b] : pilihan;
}

/** The unit and the feeder of a proposal's substation. */
export const letakUsulan = ({ gardu: { ulp, ulpKey, penyulang } }: UsulanWo): string =>
  gabungTeks(' · ', [ulp ?? ulpKey, penyulang]) || '—';

/** "Siang PGD-1 4 Mar 2025 · Malam PGD-2 5 Mar 2025". */
export function sumberUkurUsulan({ pengukuran: { siang, malam } }: UsulanWo): string {
  const satu = (label: string, ukur: UkurUsulan | null) =>
    ukur && gabungTeks(' ', [label, ukur.idLaporan, formatTenggat(ukur.tanggal.slice(0, 10))]);
  return gabungTeks(' · ', [satu('Siang', siang), satu('Malam', malam)]) || '—';
}

/** One note for the officers of several substations. */
export function catatanGabunganUsulan(daftar: readonly UsulanWo[]): string {
  const tambahan = daftar.flatMap(({ catatan }) =>
    catatan
      .split('\n')
      .slice(1)
      .filter((baris) => !baris.startsWith('- '))
      .map((baris) => baris.trim())
      .filter(Boolean),
  );
  const catatan = [
    'Usulan dari pengukuran gardu:',
    ...daftar.map(({ gardu, pemicu }) => `- ${gardu.kodeGardu ?? '?'}: ${pemicu.map(({ label }) => label).join('; ')}`),
    ...new Set(tambahan),
  ].join('\n');
  return catatan.length > PANJANG_CATATAN ? `${catatan.slice(0, PANJANG_CATATAN - 1)}…` : catatan;
}

/** What the form that makes work orders starts with. */
export interface AwalBuatWo {
  modul: ModulWo;
  gardu: GarduWo[];
  catatan: string;
  alasan: AlasanWo;
  prioritas: PrioritasWo;
}

export function awalBuatWoDariUsulan(daftar: readonly UsulanWo[]): AwalBuatWo | null {
  const [pertama] = daftar;
  if (!pertama) return null;
  return {
    modul: pertama.modul,
    gardu: daftar.map(({ gardu: { kapasitas: _, kodeGardu, ...gardu } }) => ({ ...gardu, kodeGardu: kodeGardu ?? '' })),
    catatan: daftar.length === 1 ? pertama.catatan : catatanGabunganUsulan(daftar),
    alasan: 'BEBAN',
    prioritas: URUT_PRIORITAS_USULAN.find((satu) => daftar.some(({ prioritas }) => prioritas === satu)) ?? 'NORMAL',
  };
}

export const labelPrioritasUsulan = ({ prioritas }: UsulanWo): string => LABEL_PRIORITAS_WO[prioritas];
