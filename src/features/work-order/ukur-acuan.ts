import { objectAnswer } from '@/shared/api/http';
import { fmtDesimal, tanpaGalatHitung } from '@/shared/util/angka';
import { angkaAtauNull, objekAtauKosong, teksLonggar } from '@/shared/util/nilai';
import { teksTerisi } from '@/shared/util/teks';
import { hariWita } from '@/shared/util/wita';

import type { WorkOrder } from './rekaman';

type Angka = number | null;

/** One approved load measurement of a substation. */
export interface EntriUkurAcuan {
  /** The code of its report, by which that report can be opened. */
  idLaporan: string | null;
  tanggal: string | null;
  /** The currents, in ampere. */
  ukur: Record<'r' | 's' | 't' | 'n', Angka>;
  pctUnbalance: Angka;
  /** The load, in percent of the transformer's capacity. */
  pctLoad: Angka;
  /** Phase to neutral, in volt, and how far that is from nominal. */
  vFN: Angka;
  pctDeviasiFN: Angka;
}

interface SiangMalam {
  siang: EntriUkurAcuan | null;
  malam: EntriUkurAcuan | null;
}

export interface UkurAcuan {
  /** The last ones before the work order. */
  acuan: SiangMalam;
  terbaru: SiangMalam;
  /** The transformer's capacity in kVA. */
  kapasitas: Angka;
}

function bacaEntri(nilai: unknown): EntriUkurAcuan | null {
  const isi = objekAtauKosong(nilai);
  if (Object.keys(isi).length === 0) return null;
  const { r, s, t, n } = objekAtauKosong(isi.ukur);
  return {
    idLaporan: teksTerisi(teksLonggar(isi.idLaporan)),
    tanggal: teksTerisi(isi.tanggal),
    ukur: { r: angkaAtauNull(r), s: angkaAtauNull(s), t: angkaAtauNull(t), n: angkaAtauNull(n) },
    pctUnbalance: angkaAtauNull(isi.pctUnbalance),
    pctLoad: angkaAtauNull(isi.pctLoad),
    vFN: angkaAtauNull(isi.vFN),
    pctDeviasiFN: angkaAtauNull(isi.pctDeviasiFN),
  };
}

function bacaSiangMalam(nilai: unknown): SiangMalam {
  const { siang, malam } = objekAtauKosong(nilai);
  return { siang: bacaEntri(siang), malam: bacaEntri(malam) };
}

export function bacaUkurAcuan(jawaban: unknown): UkurAcuan {
  const { acuan, terbaru, kapasitas } = objectAnswer(jawaban);
  return { acuan: bacaSiangMalam(acuan), terbaru: bacaSiangMalam(terbaru), kapasitas: angkaAtauNull(kapasitas) };
}

/** In percent. From 80 percent of load on, a transformer is close to its limit. */
export const AMBANG_UKUR_ACUAN = { unbalance: 20, overload: 100, drop: -10 } as const;
const BEBAN_WASPADA = 80;

/** Whether a work order rests on the load of its substation. */
export const woPakaiUkurAcuan = ({ asetGarduId, modul }: WorkOrder): boolean =>
  asetGarduId.trim() !== '' && (modul === 'penyeimbangan_gardu' || modul === 'pengukuran_gardu');

/** The day in WITA, or null when there is no valid time. */
export const tanggalWitaDariIso = (iso: string | null | undefined): string | null => (iso && hariWita(iso)) || null;

export interface UkurBerlabel {
  label: 'Siang' | 'Malam';
  b: EntriUkurAcuan;
}

const berlabel = ({ siang, malam }: SiangMalam): UkurBerlabel[] => [
  ...(siang ? [{ label: 'Siang', b: siang } as const] : []),
  ...(malam ? [{ label: 'Malam', b: malam } as const] : []),
];

/** The measurements in two groups. One that was already the reference isn't listed again as the newest. */
export function susunUkurAcuan(data: UkurAcuan | undefined): Record<'acuan' | 'terbaru', UkurBerlabel[]> {
  if (!data) return { acuan: [], terbaru: [] };
  const acuan = berlabel(data.acuan);
  const sudahAda = acuan.map(({ b }) => b.idLaporan);
  return { acuan, terbaru: berlabel(data.terbaru).filter(({ b }) => !sudahAda.includes(b.idLaporan)) };
}

export type TingkatUkur = 'buruk' | 'waspada' | null;

export function tingkatUkur({ pctUnbalance, pctLoad, pctDeviasiFN }: EntriUkurAcuan) {
  const { unbalance, overload, drop } = AMBANG_UKUR_ACUAN;
  const nilai = (angka: Angka) => tanpaGalatHitung(angka ?? 0);
  const beban = nilai(pctLoad);
  return {
    unbalance: nilai(pctUnbalance) > unbalance ? 'buruk' : null,
    beban: beban > overload ? 'buruk' : beban >= BEBAN_WASPADA ? 'waspada' : null,
    tegangan: nilai(pctDeviasiFN) < drop ? 'buruk' : null,
  } satisfies Record<string, TingkatUkur>;
}

/** With at most so many decimals and perhaps a unit: "12,3%", "231 V". "—" without a value. */
export function angkaUkur(nilai: Angka | undefined, desimal = 0, satuan = ''): string {
  return typeof nilai === 'number' && Number.isFinite(nilai) ? fmtDesimal(nilai, desimal) + satuan : '—';
}
