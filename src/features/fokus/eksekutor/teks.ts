import { tanpaSegmen } from '@/features/work-order/tugas/teks';
import { gabungTeks } from '@/shared/util/teks';
import { hariWita, toInstant } from '@/shared/util/wita';

import { jamWitaTitik, tanggalPendek } from '../antrean/teks';
import { teksItemTemuan } from '../aturan';
import { berisi, type BarisFokus } from './tampil';

// What a row of the executor's queue says.

/** For work on a substation as such: its code with the kind of work, and its name where that says more. */
export function garduWo({ tugas }: BarisFokus): { judul: string; nama: string | null } | null {
  const kode = tugas?.kodeGardu;
  if (!tugas || !kode || teksItemTemuan(tugas.itemTemuan)) return null;
  const nama = tugas.namaGardu?.trim() || tugas.objek.split(' — ').slice(1).join(' — ').trim();
  return {
    judul: gabungTeks(' · ', [kode, tugas.jenisLabel.trim()]),
    nama: nama && nama.toUpperCase() !== kode.toUpperCase() ? nama : null,
  };
}

function tanpaAwalanJenis(judul: string, jenisLabel: string): string {
  const awalan = `${jenisLabel} · `;
  const berawalan = jenisLabel !== '' && judul.toUpperCase().startsWith(awalan.toUpperCase());
  return berawalan && judul.length > awalan.length ? judul.slice(awalan.length).trim() : judul;
}

/** `satuJenis`: all tasks of the queue are of one kind, which then needn't be told. */
export function judulBarisFokus(baris: BarisFokus, satuJenis: boolean): string {
  const gardu = garduWo(baris);
  if (gardu) return gardu.judul;
  const { tugas } = baris;
  const item = teksItemTemuan(tugas?.itemTemuan);
  if (item) return item;
  const objek = berisi(tugas?.objek);
  if (satuJenis && objek) return tanpaSegmen(objek);
  const judul = tanpaAwalanJenis(baris.judul.trim(), tugas?.jenisLabel.trim() ?? '');
  return tugas?.kodeGardu && judul.startsWith(tugas.kodeGardu) ? `Gardu ${judul}` : judul;
}

export function lokasiBaris({ tugas, lokasi }: BarisFokus): string | null {
  if (!tugas) return lokasi || null;
  const { kodeGardu } = tugas;
  const adaItem = teksItemTemuan(tugas.itemTemuan) !== '';
  const objek = berisi(tugas.objek);
  const zona = berisi(tugas.zona);
  const tempat = adaItem && objek !== null && objek !== kodeGardu && tanpaSegmen(objek);
  const zonaDisebut = tempat && zona !== null && tempat.split(' · ').includes(zona);
  return gabungTeks(' · ', [adaItem && kodeGardu && `Gardu ${kodeGardu}`, tempat, !zonaDisebut && zona]) || null;
}

const JENIS_TEMUAN: readonly (string | null)[] = ['temuan_vegetasi', 'temuan_non_vegetasi'];

/** What stands beside the state. */
export function infoBaris({ tugas }: BarisFokus): string | null {
  if (!tugas) return null;
  const { jenis, jenisLabel, temuanOpen, prioritasTemuan } = tugas;
  return gabungTeks(' · ', [!JENIS_TEMUAN.includes(jenis) && jenisLabel, temuanOpen && prioritasTemuan]) || null;
}

const MAKS_CATATAN = 120;

export function catatanTugas(ringkasan: string, item: string): string | null {
  const catatan = berisi(ringkasan);
  if (!catatan || catatan === item) return null;
  return catatan.length > MAKS_CATATAN ? `${catatan.slice(0, MAKS_CATATAN - 3)}…` : catatan;
}

export function waktuDibuat(dibuatPada: string): string | null {
  const saat = toInstant(dibuatPada);
  return Number.isNaN(saat.getTime()) ? null : `${tanggalPendek(hariWita(saat))}, ${jamWitaTitik(saat)}`;
}
