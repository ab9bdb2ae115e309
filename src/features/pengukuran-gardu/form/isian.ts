import { v7 as uuidv7 } from 'uuid';

import type { WaktuUkur } from '@/features/gardu/aturan/beban';
import {
  bacaMulaiGardu,
  garduDariLaporan,
  periksaGardu,
  type IsianGardu,
  type MulaiGardu,
} from '@/features/gardu/form/isian';
import { modeUkurDariParam } from '@/features/work-order/tautan';
import { paramText, type RouteParams } from '@/shared/form/opening';
import { allPhotos, isNewPhoto, photosAt, storedPhoto, type Photos } from '@/shared/form/photos';
import type { ModePengukuran, PengukuranGardu, PengukuranJurusan } from '@/shared/schemas/pengukuran-gardu';
import { gabungTeks } from '@/shared/util/teks';

import {
  adaNilai,
  alasanRentang,
  bacaNilai,
  FASE_KEYS,
  FASE_UKUR,
  faseDiukur,
  KUNCI_TIGA_FASA,
  NILAI_KOSONG,
  nilaiDari,
  tanpaTigaFasa,
  type Fase,
  type NilaiUkur,
} from '../aturan/fase';
import { alasanJurusanBelumLengkap, faseDiperiksa, urutkanJurusan, type CekJurusan } from '../aturan/jurusan';
import { tepatSatuFasa } from '../aturan/snapshot';
import { urlFotoUkur } from '../foto';
import { denganMode, tanpaFotoDi, tempatFoto, type DenganJurusan, type ModelJurusan } from './jurusan';

export const WAKTU_UKUR = ['Siang', 'Malam'] as const satisfies WaktuUkur[];

const bacaWaktu = (nilai: unknown) => WAKTU_UKUR.find((waktu) => waktu === nilai) ?? null;

export interface IsianJurusan {
  id: string;
  nilai: NilaiUkur;
}

export interface IsianUkur extends IsianGardu, DenganJurusan<IsianJurusan> {
  tanggal: string;
  waktu: WaktuUkur | null;
  keterangan: string;
  /** The readings at the busbar. */
  nilai: NilaiUkur;
}

export const MODEL_JURUSAN: ModelJurusan<IsianJurusan> = {
  baru: () => ({ id: uuidv7(), nilai: NILAI_KOSONG }),
  terisi: ({ nilai }) => adaNilai(nilai),
};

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
    modeAsli: 'INDUK',
    tanggal: hariIni,
    waktu,
    keterangan: '',
    nilai: NILAI_KOSONG,
    photos: {},
  };
}

function fotoTersimpan(baris: object, jurusanId: string | null): Photos {
  return Object.fromEntries(
    FASE_KEYS.flatMap((fase) => {
      const alamat = urlFotoUkur(baris, fase);
      return alamat ? [[tempatFoto(jurusanId, fase), [storedPhoto(alamat, 0)]]] : [];
    }),
  );
}

/** An old copy that lacks its directions never reaches the form: saving it would delete them. */
export function isianDariLaporan(laporan: PengukuranGardu): Partial<IsianUkur> | 'tidak-lengkap' {
  const perJurusan = laporan.mode === 'JURUSAN';
  if (perJurusan && !Array.isArray(laporan.jurusan)) return 'tidak-lengkap';
  const mode = perJurusan ? 'JURUSAN' : 'INDUK';
  const tersimpan = urutkanJurusan(perJurusan ? (laporan.jurusan ?? []) : []);
  const jurusan = tersimpan.map((baris) => ({ ...baris, id: baris.id || uuidv7() }));
  return {
    ...garduDariLaporan(laporan),
    ...(laporan.tanggal && { tanggal: laporan.tanggal }),
    waktu: bacaWaktu(laporan.waktu ?? laporan.data?.waktu),
    keterangan: laporan.keterangan ?? '',
    modeUkur: mode,
    modeAsli: mode,
    // By direction, the report's own values are totals and no readings.
    nilai: perJurusan ? NILAI_KOSONG : nilaiDari(laporan),
    jurusan: jurusan.map((baris) => ({ id: baris.id, nilai: nilaiDari(baris) })),
    photos: jurusan.reduce(
      (photos, baris) => ({ ...photos, ...fotoTersimpan(baris, baris.id) }),
      fotoTersimpan(laporan, null),
    ),
  };
}

/** A single-phase substation hides three rows. What was entered in them would be sent unseen. */
export function sesuaikanFasa({ garduSnapshot, nilai, jurusan, photos }: IsianUkur): Partial<IsianUkur> {
  if (!tepatSatuFasa(garduSnapshot)) return {};
  const tersembunyi = [null, ...jurusan.map(({ id }) => id)].flatMap((id) =>
    KUNCI_TIGA_FASA.map((fase) => tempatFoto(id, fase)),
  );
  return {
    nilai: tanpaTigaFasa(nilai),
    jurusan: jurusan.map((satu) => ({ ...satu, nilai: tanpaTigaFasa(satu.nilai) })),
    photos: tanpaFotoDi(photos, (tempat) => tersembunyi.includes(tempat)),
  };
}

/** The directions as the server takes them. Each is numbered by its position. */
export function susunJurusanPayload(jurusan: readonly IsianJurusan[]) {
  return jurusan.map(({ id, nilai }, posisi) => ({
    id,
    nomor: posisi + 1,
    ...bacaNilai(nilai),
  })) satisfies PengukuranJurusan[];
}

export interface SlotUkur {
  tempat: string;
  fase: Fase;
  jurusanId: string | null;
  /** "Fasa R", or "Jurusan 2 Fasa R". */
  label: string;
}

function enamSlot(jurusanId: string | null, awalan?: string): SlotUkur[] {
  return FASE_KEYS.map((fase) => {
    const label = gabungTeks(' ', [awalan, FASE_UKUR[fase].label]);
    return { tempat: tempatFoto(jurusanId, fase), fase, jurusanId, label };
  });
}

export const SLOT_INDUK = enamSlot(null);

export const slotJurusan = ({ jurusan }: Pick<IsianUkur, 'jurusan'>) =>
  jurusan.flatMap(({ id }, posisi) => enamSlot(id, `Jurusan ${posisi + 1}`));

/** What the warning about a missing stamp calls a photo. */
export const namaFoto = (tempat: string, isian: IsianUkur) =>
  [...SLOT_INDUK, ...slotJurusan(isian)].find((slot) => slot.tempat === tempat)?.label ?? tempat;

/** The photo that gives the report its point while no substation is chosen. */
export function fotoRPertama(isian: IsianUkur) {
  const jurusanId = isian.modeUkur === 'JURUSAN' ? isian.jurusan[0]?.id : null;
  return jurusanId === undefined ? undefined : photosAt(isian, tempatFoto(jurusanId, 'r'))[0];
}

/** Substation, date, time and mode are chosen again in a moment, so they alone don't make leaving ask. */
export function adaIsian(isian: IsianUkur): boolean {
  return (
    isian.keterangan.trim() !== '' ||
    [isian, ...isian.jurusan].some(({ nilai }) => adaNilai(nilai)) ||
    allPhotos(isian).some(isNewPhoto)
  );
}

function alasanBacaanInduk(fase: Fase, nilai: number | null, satuFasa: boolean): string | null {
  const { label, tegangan } = FASE_UKUR[fase];
  if (nilai === null)
    return satuFasa && fase === 'ff' ? null : `${tegangan ? 'Tegangan' : 'Arus'} ${label} wajib diisi`;
  if (!tegangan) return nilai < 0 ? `Arus ${label} tidak boleh negatif` : null;
  const rentang = alasanRentang(fase, nilai);
  return rentang && `Tegangan ${rentang}`;
}

/** Unlike a direction, the busbar always needs its neutral current. */
function alasanInduk({ nilai, adaFoto }: CekJurusan, satuFasa: boolean): string | null {
  for (const fase of faseDiperiksa(satuFasa)) {
    const alasan = alasanBacaanInduk(fase, nilai[fase], satuFasa);
    if (alasan) return alasan;
  }
  const tanpaFoto = faseDiukur(satuFasa).find((fase) => !adaFoto(fase));
  return tanpaFoto ? `Foto ${tanpaFoto.toUpperCase()} wajib diisi` : null;
}

/** The message of the first rule that fails, or null. */
export function periksaUkur(isian: IsianUkur): string | null {
  if (!isian.tanggal) return 'Tanggal wajib diisi';
  const alasanGardu = periksaGardu(isian);
  if (alasanGardu) return alasanGardu;
  if (!isian.kodeGardu.trim()) return 'Kode gardu wajib diisi (pilih dari Aset Gardu)';
  if (!isian.up3.trim()) return 'UP3 wajib diisi';
  if (!isian.ulp.trim()) return 'ULP wajib diisi';
  if (!isian.waktu) return 'Waktu pengukuran wajib dipilih (Siang/Malam)';

  const satuFasa = tepatSatuFasa(isian.garduSnapshot);
  const cek = (jurusanId: string | null, nilai: NilaiUkur): CekJurusan => ({
    nilai: bacaNilai(nilai),
    adaFoto: (fase) => photosAt(isian, tempatFoto(jurusanId, fase)).length > 0,
  });
  if (isian.modeUkur === 'INDUK') return alasanInduk(cek(null, isian.nilai), satuFasa);
  const jurusan = isian.jurusan.map(({ id, nilai }) => cek(id, nilai));
  return alasanJurusanBelumLengkap(jurusan, satuFasa);
}
