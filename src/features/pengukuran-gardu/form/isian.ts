import { v7 as uuidv7 } from 'uuid';

import { berfoto, TAK_DITUNGGU } from '@/components/laporan/form/periksa';
import type { WaktuUkur } from '@/features/gardu/aturan/beban';
import { bacaMulaiGardu, periksaGardu, type IsianGardu, type MulaiGardu } from '@/features/gardu/form/isian';
import type { WorkOrder } from '@/features/work-order/rekaman';
import { waktuParam } from '@/features/work-order/rute';
import { garduSama, modeUkurDariParam, tautanDariWo } from '@/features/work-order/tautan';
import { paramText, type RouteParams } from '@/shared/form/opening';
import { allPhotos, isNewPhoto } from '@/shared/form/photos';
import type { ModePengukuran, PengukuranJurusan } from '@/shared/schemas/pengukuran-gardu';

import {
  adaNilai,
  alasanRentang,
  bacaNilai,
  FASE_KEYS,
  SPEK_UKUR,
  faseDiukur,
  nilaiKosong,
  tanpaTigaFasa,
  type Fase,
  type NilaiSisi,
} from '../aturan/fase';
import { alasanJurusanBelumLengkap, type CekJurusan } from '../aturan/jurusan';
import { tepatSatuFasa } from '../aturan/snapshot';
import { denganMode, type DenganJurusan, type ModelJurusan } from './jurusan';
import { slotTampil, tempatUkur, type SetFoto } from './slot-foto';

export const WAKTU_UKUR = ['Siang', 'Malam'] as const satisfies WaktuUkur[];

export const bacaWaktu = (nilai: unknown) => WAKTU_UKUR.find((waktu) => waktu === nilai) ?? null;

export interface IsianJurusan {
  id: string;
  nilai: NilaiSisi;
}

export interface IsianUkur extends IsianGardu, DenganJurusan<IsianJurusan> {
  tanggal: string;
  waktu: WaktuUkur | null;
  keterangan: string;
  /** The readings at the busbar. */
  nilai: NilaiSisi;
}

export const MODEL_JURUSAN: ModelJurusan<IsianJurusan> = {
  baru: () => ({ id: uuidv7(), nilai: nilaiKosong }),
  terisi: ({ nilai }) => adaNilai(nilai),
};

export const FOTO_UKUR: SetFoto = FASE_KEYS.map((fase) => ({ fase, label: SPEK_UKUR[fase].label }));

/** What a link starts a new measurement from. A draft and an edit have their own values. */
export interface MulaiUkur extends MulaiGardu {
  /** It can't be changed in the form. */
  waktu: WaktuUkur | null;
  modeUkur: ModePengukuran | null;
}

export function bacaMulaiUkur(params: RouteParams): MulaiUkur {
  const waktu = bacaWaktu(paramText(params.waktu));
  return { ...bacaMulaiGardu(params), waktu, modeUkur: modeUkurDariParam(paramText(params.modeUkur)) };
}

export function isianBaru(gardu: IsianGardu, hariIni: string, { waktu, modeUkur }: MulaiUkur): IsianUkur {
  return {
    ...gardu,
    ...denganMode({ jurusan: [] }, modeUkur ?? 'INDUK', MODEL_JURUSAN),
    modeAwal: 'INDUK',
    tanggal: hariIni,
    waktu,
    keterangan: '',
    nilai: nilaiKosong,
    photos: {},
  };
}

/**
 * The values with the readings that the form shows. For a single-phase substation it hides S, T and FF, but keeps them: they
 * are back when that substation was picked by mistake.
 */
export function ukuranTampil<Isian extends Pick<IsianUkur, 'garduSnapshot' | 'nilai' | 'jurusan'>>(
  isian: Isian,
): Isian {
  if (!tepatSatuFasa(isian.garduSnapshot)) return isian;
  const jurusan = isian.jurusan.map((satu) => ({ ...satu, nilai: tanpaTigaFasa(satu.nilai) }));
  return { ...isian, nilai: tanpaTigaFasa(isian.nilai), jurusan };
}

/** The directions as the server takes them. Each is numbered by its position. */
export function susunJurusanPayload(jurusan: readonly IsianJurusan[]) {
  return jurusan.map(({ id, nilai }, posisi) => ({
    id,
    nomor: posisi + 1,
    ...bacaNilai(nilai),
  })) satisfies PengukuranJurusan[];
}

/** Substation, date, time and mode are chosen again in a moment, so they alone don't make leaving ask. */
export function adaIsian(isian: IsianUkur): boolean {
  return (
    isian.keterangan.trim() !== '' ||
    [isian, ...isian.jurusan].some(({ nilai }) => adaNilai(nilai)) ||
    allPhotos(isian).some(isNewPhoto)
  );
}

/**
 * Goes on with a measurement as if it had been begun from this work order. Once something is entered, it stays as it is: another mode
 * would hide the readings.
 */
export function lanjutkanDariWo(wo: WorkOrder, isian: IsianUkur): Partial<IsianUkur> {
  if (adaIsian(isian) || (isian.asetGarduId && !garduSama(isian.asetGarduId, wo.asetGarduId))) return {};
  return {
    workOrder: tautanDariWo(wo),
    waktu: isian.waktu ?? waktuParam(wo.waktuUkur),
    ...(wo.modeUkur && denganMode(isian, wo.modeUkur, MODEL_JURUSAN)),
  };
}

function alasanBacaanInduk(fase: Fase, nilai: number | null): string | null {
  const { label, tegangan } = SPEK_UKUR[fase];
  const nama = `${tegangan ? 'Tegangan' : 'Arus'} ${label}`;
  if (nilai === null) return `${nama} wajib diisi`;
  if (Number.isNaN(nilai)) return `${nama} harus angka`;
  if (!tegangan) return nilai < 0 ? `${nama} tidak boleh negatif` : null;
  const rentang = alasanRentang(fase, nilai);
  return rentang && `Tegangan ${rentang}`;
}

/** Unlike a direction, the busbar always needs its neutral current. */
function alasanInduk({ nilai, adaFoto }: CekJurusan, satuFasa: boolean): string | null {
  const diukur = faseDiukur(satuFasa);
  for (const fase of diukur) {
    const alasan = alasanBacaanInduk(fase, nilai[fase]);
    if (alasan) return alasan;
  }
  const tanpaFoto = diukur.find((fase) => !adaFoto(fase));
  return tanpaFoto ? `Foto ${tanpaFoto.toUpperCase()} wajib diisi` : null;
}

/** The places of the photos that the form shows. */
export const tempatFotoUkur = (isian: IsianUkur) => slotTampil(FOTO_UKUR, isian).map(({ tempat }) => tempat);

/** The message of the first rule that fails, or null. */
export function periksaUkur(isian: IsianUkur, ditunggu = TAK_DITUNGGU): string | null {
  if (!isian.tanggal) return 'Tanggal wajib diisi';
  const alasanGardu = periksaGardu(isian);
  if (alasanGardu) return alasanGardu;
  if (!isian.kodeGardu.trim()) return 'Kode gardu wajib diisi (pilih dari Aset Gardu)';
  if (!isian.up3.trim()) return 'UP3 wajib diisi';
  if (!isian.ulp.trim()) return 'ULP wajib diisi';
  if (!isian.waktu) return 'Waktu pengukuran wajib dipilih (Siang/Malam)';

  const satuFasa = tepatSatuFasa(isian.garduSnapshot);
  const cek = (jurusanId: string | null, nilai: NilaiSisi): CekJurusan => ({
    nilai: bacaNilai(nilai),
    adaFoto(fase) {
      const tempat = tempatUkur(jurusanId, { fase });
      return berfoto(isian, tempat) || ditunggu.has(tempat);
    },
  });
  if (isian.modeUkur === 'INDUK') return alasanInduk(cek(null, isian.nilai), satuFasa);
  const jurusan = isian.jurusan.map(({ id, nilai }) => cek(id, nilai));
  return alasanJurusanBelumLengkap(jurusan, satuFasa);
}
