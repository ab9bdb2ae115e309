import { kunciItemTugas, type ItemTugas } from '@/features/work-order/tugas/item';
import type { DrafEksekutor } from '@/features/work-order/tugas/kunci';
import { ruteDetailTugas } from '@/features/work-order/tugas/rute';
import { ruteDenganFokus } from '@/shared/form/focus';
import type { Letak } from '@/shared/geo/koordinat';
import type { Alamat } from '@/shared/ui/alamat';
import { gabungTeks } from '@/shared/util/teks';

import type { BarisDisaring } from '../antrean/baris';
import type { KartuEksekutor } from '../antrean/kartu';
import type { ItemAntrean } from '../antrean/susun';
import { judulTugas, labelDraf, labelKeadaan, type Ditunggu } from '../antrean/teks';
import { titikDari } from '../aturan';
import { NADA_ANTREAN, NADA_GAGAL, WARNA_FOKUS } from '../warna';

/** One row of the executor's queue, with its marker. Colours are those of the light theme. */
export interface BarisFokus extends BarisDisaring {
  kunci: string;
  judul: string;
  /** The kind of report, for a draft that continues no task. */
  sub: string | null;
  kode: string | null;
  keadaan: string;
  lokasi: string | null;
  tanda: { label: string; warna: string } | null;
  titik: Letak | null;
  aksi: string;
  rute: Alamat;
  ruteDetail: Alamat;
  /** A report of the task is on this phone, or on its way. */
  menunggu: boolean;
  /** The server has accepted none of these reports. */
  gagal: boolean;
  warna: string;
  warnaTitik: string;
  draf: DrafEksekutor | null;
  /** The user only follows this work. */
  pantau: boolean;
}

const TANDA: Readonly<Record<string, BarisFokus['tanda']>> = {
  DARURAT: { label: 'Darurat', warna: WARNA_FOKUS.merah },
  TINGGI: { label: 'Prioritas tinggi', warna: WARNA_FOKUS.amber },
};

/** Trimmed. Null for what isn't there and for the server's "-". */
export function berisi(teks: string | null | undefined): string | null {
  const rapi = teks?.trim();
  return rapi && rapi !== '-' ? rapi : null;
}

function lokasiTugas({ kodeGardu, penyulang, zona, ulp }: ItemTugas): string | null {
  return gabungTeks(' · ', [kodeGardu && `Gardu ${kodeGardu}`, berisi(penyulang), berisi(zona)]) || ulp;
}

function aksiItem({ menunggu, gagal, draf, pantau, form }: ItemAntrean): string {
  if (menunggu) return gagal ? 'Buka antrean' : 'Lihat';
  if (draf) return 'Lanjutkan draf';
  if (pantau) return 'Lihat detail';
  return form ? 'Mulai' : 'Lanjutkan';
}

function tampilTugas(item: ItemAntrean, ditunggu?: Ditunggu): BarisFokus {
  const { tugas, kelas, gagal } = item;
  const titik = titikDari(tugas.latitude, tugas.longitude);
  const nada = gagal ? NADA_GAGAL : NADA_ANTREAN[kelas];
  return {
    kunci: kunciItemTugas(tugas),
    kelas,
    tugas,
    judul: judulTugas(tugas),
    sub: null,
    kode: tugas.kode,
    keadaan: labelKeadaan(item, ditunggu),
    lokasi: lokasiTugas(tugas),
    tenggat: tugas.tenggat,
    tanda: TANDA[tugas.prioritas ?? ''] ?? null,
    titik,
    jarakM: item.jarakM,
    aksi: aksiItem(item),
    rute: item.form ? ruteDenganFokus(item.rute, titik) : item.rute,
    ruteDetail: ruteDetailTugas(tugas),
    menunggu: item.menunggu,
    gagal,
    warna: nada.utama,
    warnaTitik: nada.titik,
    draf: item.draf,
    pantau: item.pantau ?? false,
  };
}

function tampilDraf({ kunci, draf, judul, sub, rute, jarakM }: KartuEksekutor & { jenis: 'draf' }): BarisFokus {
  const titik = titikDari(draf.lat, draf.lng);
  const ruteForm = ruteDenganFokus(rute, titik);
  const { utama, titik: warnaTitik } = NADA_ANTREAN.draf;
  return {
    kunci,
    kelas: 'draf',
    tugas: null,
    judul,
    sub,
    kode: null,
    keadaan: labelDraf(draf.savedAt),
    lokasi: sub,
    tenggat: null,
    tanda: null,
    titik,
    jarakM,
    aksi: 'Lanjutkan draf',
    rute: ruteForm,
    ruteDetail: ruteForm,
    menunggu: false,
    gagal: false,
    warna: utama,
    warnaTitik,
    draf,
    pantau: false,
  };
}

export const tampilKartu = (kartu: KartuEksekutor, ditunggu?: Ditunggu): BarisFokus =>
  kartu.jenis === 'tugas' ? tampilTugas(kartu.item, ditunggu) : tampilDraf(kartu);
