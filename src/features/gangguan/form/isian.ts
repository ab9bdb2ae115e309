import {
  lepasDariFoto,
  TANPA_TITIK,
  TITIK_KOSONG,
  titikBebas,
  titikDari,
  type AturanTitik,
  type Titik,
} from '@/components/form/titik/aturan';
import { WILAYAH_KOSONG, type Wilayah } from '@/components/laporan/form/wilayah';
import { titikDiBumi } from '@/components/lokasi/isian-koordinat';
import { isNewPhoto, photosAt, storedPhoto, type FormPhoto, type WithPhotos } from '@/shared/form/photos';
import type { FotoAntrean } from '@/shared/foto-queue/queue/hitung';
import { FOTO_PER_GRUP } from '@/shared/laporan/foto-form';
import { belumSampai, fotoDariAntrean, tercantumDi } from '@/shared/laporan/foto-tersimpan';
import { hariWita, jamWita } from '@/shared/util/wita';

import {
  bacaArus,
  bacaKoordinat,
  GRUP_FOTO_GANGGUAN,
  isianArusDari,
  isoDariWita,
  saatDari,
  type GrupFotoGangguan,
  type IsianArus,
} from '../aturan/dasar';
import { isiDariBaris, validasiForm, validasiPelengkap, type IsiGangguan } from '../aturan/isian';
import type { BarisGangguan, KategoriGangguan } from '../rekaman';

type PerGrup<Nilai> = Readonly<Record<GrupFotoGangguan, Nilai>>;

/** The outage that a form changes, as it was when the form was filled. */
export interface GangguanDimuat {
  baris: BarisGangguan;
  lama: IsiGangguan;
  /** It comes from the spreadsheet, and only gets what the spreadsheet doesn't have. */
  pelengkap: boolean;
  /** The server has refused it, so that the form makes it anew. */
  ditolak: boolean;
  /** The index of the next new photo. */
  indeks: PerGrup<number>;
  /** Whether stored photos can be taken out: only when no photo can be missing in the record. */
  bisaLepas: PerGrup<boolean>;
}

export interface IsianGangguan extends Wilayah, Titik, WithPhotos {
  /** The day and the time in WITA. */
  tanggal: string;
  jam: string;
  kategoriId: string;
  rincianSebab: string;
  indikasi: readonly string[];
  arus: IsianArus;
  deskripsi: string;
  /** The keys of photos that gave no point. */
  tanpaTitik: readonly string[];
  /** Null for a new outage. */
  dimuat: GangguanDimuat | null;
}

export const isianBaru = (sekarang: number): IsianGangguan => ({
  ...WILAYAH_KOSONG,
  ...TITIK_KOSONG,
  photos: {},
  tanggal: hariWita(sekarang),
  jam: jamWita(sekarang),
  kategoriId: '',
  rincianSebab: '',
  indikasi: [],
  arus: isianArusDari(null),
  deskripsi: '',
  tanpaTitik: [],
  dimuat: null,
});

export const MEDAN_FOTO = { eviden: 'fotoEvidenUrls', tindak_lanjut: 'fotoTindakLanjutUrls' } as const;

const perGrup = <Nilai>(buat: (grup: GrupFotoGangguan) => Nilai) =>
  Object.fromEntries(GRUP_FOTO_GANGGUAN.map((grup) => [grup, buat(grup)])) as Record<GrupFotoGangguan, Nilai>;

/**
 * The first index that no photo of a group has. It may lie behind a gap: the server closes those, and a photo that the
 * phone puts in one would replace another.
 */
export function indeksBerikut(grup: GrupFotoGangguan, tersimpan: number, antrean: readonly FotoAntrean[]): number {
  const milik = antrean.filter(({ group }) => group === grup);
  return Math.max(tersimpan + milik.filter(belumSampai).length, ...milik.map(({ index }) => index + 1));
}

interface AsalIsian {
  /** The server itself has just given the record. */
  dariServer: boolean;
  ditolak?: boolean;
}

export function isianDari(
  baris: BarisGangguan,
  antrean: readonly FotoAntrean[],
  { dariServer, ditolak = false }: AsalIsian,
): IsianGangguan {
  const { latitude, longitude, waktuKejadian } = baris;
  const titik = titikDiBumi(latitude, longitude);
  // A copy doesn't name the photos that have arrived since it was read. A waiting one may have arrived without an answer.
  // Those of the changes that were dropped with a refused outage are hidden elsewhere, but go with the corrected one.
  const dariHp = antrean.filter(
    (foto) => (ditolak || !foto.tersembunyi) && (belumSampai(foto) || (!dariServer && foto.localPath !== '')),
  );
  const awal = isianBaru(Date.now());
  return {
    ...(titik ? { ...titikDari(titik, 'MANUAL'), koordinatSource: null } : TANPA_TITIK),
    ocrStatus: null,
    ocrTerakhir: null,
    tanpaTitik: [],
    photos: perGrup((grup) => [
      ...baris[MEDAN_FOTO[grup]].map((url, index) => ({ ...storedPhoto(url, index), url })),
      ...dariHp
        .filter((foto) => foto.group === grup && !tercantumDi(foto, baris[MEDAN_FOTO[grup]]))
        .map((foto) => ({ ...fotoDariAntrean(foto), ...(belumSampai(foto) && { badge: 'ANTRE' }) })),
    ]),
    tanggal: hariWita(waktuKejadian) || awal.tanggal,
    jam: jamWita(waktuKejadian) || awal.jam,
    up3: baris.up3,
    ulp: baris.ulp,
    penyulang: baris.penyulang,
    zona: baris.zona,
    segmen: baris.segmen,
    subUlp: '',
    kategoriId: baris.kategoriId,
    rincianSebab: baris.rincianSebab ?? '',
    indikasi: baris.indikasi,
    arus: isianArusDari(baris),
    deskripsi: baris.deskripsi ?? '',
    dimuat: {
      baris,
      lama: isiDariBaris(baris),
      pelengkap: baris.sumber === 'SPREADSHEET',
      ditolak,
      indeks: perGrup((grup) => indeksBerikut(grup, baris[MEDAN_FOTO[grup]].length, antrean)),
      bisaLepas: perGrup((grup) => dariServer && !antrean.some((foto) => foto.group === grup && belumSampai(foto))),
    },
  };
}

/** A time that nobody touched keeps its seconds, which the form doesn't show. */
function waktuDari({ tanggal, jam, dimuat }: IsianGangguan): string {
  const lama = dimuat?.lama.waktuKejadian;
  return lama && hariWita(lama) === tanggal && jamWita(lama) === jam ? lama : isoDariWita(tanggal, jam);
}

export function isiDari(isian: IsianGangguan): IsiGangguan {
  const { up3, ulp, penyulang, zona, segmen, kategoriId, rincianSebab, deskripsi, indikasi, arus } = isian;
  const { latitude, longitude } = bacaKoordinat(isian.latitude, isian.longitude);
  // The spreadsheet may hold values that the form can't read, and the server refuses each change of them.
  if (isian.dimuat?.pelengkap) return { ...isian.dimuat.lama, segmen, latitude, longitude, deskripsi };
  return {
    waktuKejadian: waktuDari(isian),
    up3,
    ulp,
    penyulang,
    zona,
    segmen,
    latitude,
    longitude,
    kategoriId,
    rincianSebab,
    deskripsi,
    indikasi,
    arusR: bacaArus(arus.R).nilai,
    arusS: bacaArus(arus.S).nilai,
    arusT: bacaArus(arus.T).nilai,
    arusN: bacaArus(arus.N).nilai,
  };
}

/** The message of the first rule that the form fails, or null. */
export function periksaIsian(isian: IsianGangguan, semuaKategori: readonly KategoriGangguan[]): string | null {
  const { dimuat, kategoriId } = isian;
  if (dimuat?.pelengkap) return validasiPelengkap(isian);
  const kategori = semuaKategori.find(({ id }) => id === kategoriId) ?? null;
  const lama = dimuat && !dimuat.ditolak ? dimuat.lama : null;
  // A time that stays isn't sent. It may lie ahead of a phone's clock, or longer ago than a new one may.
  const waktuTetap = lama?.waktuKejadian === waktuDari(isian);
  return validasiForm(
    { ...isian, kategori, kategoriLamaId: lama?.kategoriId ?? null },
    waktuTetap ? saatDari(lama.waktuKejadian) : Date.now(),
  );
}

/** The stored photos that a group keeps, or undefined when none was taken out. */
export function fotoDipertahankan(isian: IsianGangguan, grup: GrupFotoGangguan): string[] | undefined {
  const { dimuat } = isian;
  if (!dimuat?.bisaLepas[grup]) return undefined;
  const tetap = photosAt(isian, grup).flatMap((foto) => (!isNewPhoto(foto) && foto.url ? [foto.url] : []));
  return tetap.length < dimuat.baris[MEDAN_FOTO[grup]].length ? tetap : undefined;
}

/** A stored photo only while the record is known to be whole, and a queued one never. */
export const bisaDihapus = ({ dimuat }: IsianGangguan, grup: GrupFotoGangguan, foto: FormPhoto): boolean =>
  isNewPhoto(foto) || (foto.url !== undefined && dimuat?.bisaLepas[grup] === true);

/** How many photos a group can show: those that it has, and a new one for each free index. */
export function muatanGrup(isian: IsianGangguan, grup: GrupFotoGangguan): number {
  const tersimpan = photosAt(isian, grup).filter((foto) => !isNewPhoto(foto)).length;
  return tersimpan + Math.max(0, FOTO_PER_GRUP - (isian.dimuat?.indeks[grup] ?? 0));
}

/**
 * The photo that decides the point: the first new one of the cause that hasn't failed to give one. Without such a photo it
 * is the first of all, whose stamp the user can still have read.
 */
export function fotoPenentu(isian: IsianGangguan): FormPhoto | undefined {
  const eviden = photosAt(isian, 'eviden');
  return eviden.find((foto) => isNewPhoto(foto) && !isian.tanpaTitik.includes(foto.key)) ?? eviden[0];
}

const gagalMemberi = (isian: IsianGangguan) => ({
  ocrStatus: isian.ocrStatus,
  tanpaTitik: photosAt(isian, 'eviden').map(({ key }) => key),
});

export const titikGangguan: AturanTitik<IsianGangguan> = (acara, isian) => {
  if (acara.jenis === 'dihapus' || !titikBebas(isian)) return null;
  const berhasil = (message: string) => ({ state: 'success', message }) as const;
  // A gallery photo may be from anywhere, so the point of one that it has replaced says nothing about it.
  const gagal = (message: string) => ({
    ...gagalMemberi(isian),
    ...lepasDariFoto(isian, null),
    ocrStatus: { state: 'failed', message } as const,
  });
  switch (acara.jenis) {
    case 'kamera':
    case 'exif': {
      const foto = fotoPenentu(isian);
      const titik = foto && isNewPhoto(foto) ? titikDiBumi(foto.latitude, foto.longitude) : null;
      return titik
        ? { ...titikDari(titik, 'EXIF'), ocrStatus: berhasil('Koordinat diambil dari foto eviden pertama.') }
        : gagalMemberi(isian);
    }
    case 'galeri':
      return { ocrStatus: { state: 'running', message: 'Membaca koordinat dari stempel foto…' } };
    case 'terbaca': {
      const { bacaan } = acara;
      const pesan = `Koordinat terbaca dari stempel foto (skor ${bacaan.score}) — periksa sebelum simpan.`;
      return { ...titikDari(bacaan, 'OCR'), ocrTerakhir: bacaan, ocrStatus: berhasil(pesan) };
    }
    case 'tak-terbaca':
      return gagal(
        acara.galat
          ? `Gagal membaca foto: ${acara.galat.replace(/^OCR error: /, '')}`
          : 'Koordinat tidak terbaca dari foto — pakai GPS atau pilih di peta.',
      );
    default:
      return acara satisfies never;
  }
};
