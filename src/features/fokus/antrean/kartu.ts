import { LABEL_MODUL_DRAF, type DrafEksekutor } from '@/features/work-order/tugas/kunci';
import type { Letak } from '@/shared/geo/koordinat';
import type { Alamat } from '@/shared/ui/alamat';
import { gabungTeks } from '@/shared/util/teks';

import { jarakKe, kunciDrafLepas, ruteLanjutkanDraf, type ItemAntrean, type KelasAntrean } from './susun';

/** One card of an executor's screen: a task, or a draft that continues none. */
export type KartuEksekutor =
  | { jenis: 'tugas'; kunci: string; kelas: KelasAntrean; item: ItemAntrean }
  | {
      jenis: 'draf';
      kunci: string;
      kelas: 'draf';
      draf: DrafEksekutor;
      judul: string;
      sub: string;
      rute: Alamat;
      jarakM: number | null;
    };

const kartuTugas = (item: ItemAntrean): KartuEksekutor => ({
  jenis: 'tugas',
  kunci: item.kunci,
  kelas: item.kelas,
  item,
});

const kartuDraf = (draf: DrafEksekutor, posisi: Letak | null): KartuEksekutor => ({
  jenis: 'draf',
  kunci: kunciDrafLepas(draf),
  kelas: 'draf',
  draf,
  judul: draf.judul,
  sub: LABEL_MODUL_DRAF[draf.modul],
  rute: ruteLanjutkanDraf(draf),
  jarakM: jarakKe(posisi, draf.lat, draf.lng),
});

const disimpan = (kartu: KartuEksekutor) =>
  (kartu.jenis === 'draf' ? kartu.draf.savedAt : kartu.item.draf?.savedAt) ?? 0;

/** What is in progress, then all drafts from the newest, then the rest of the queue. */
export function susunKartuEksekutor(
  antrean: readonly ItemAntrean[],
  lepas: readonly DrafEksekutor[],
  posisi: Letak | null,
): KartuEksekutor[] {
  const kartu = antrean.map(kartuTugas);
  const berdraf = [...kartu.filter(({ kelas }) => kelas === 'draf'), ...lepas.map((draf) => kartuDraf(draf, posisi))];
  return [
    ...kartu.filter(({ kelas }) => kelas === 'dikerjakan'),
    ...berdraf.sort((a, b) => disimpan(b) - disimpan(a)),
    ...kartu.filter(({ kelas }) => kelas !== 'dikerjakan' && kelas !== 'draf'),
  ];
}

/** The first card with something left to do. @public The app itself doesn't call it. */
export function kartuBerikutnya(kartu: readonly KartuEksekutor[]): KartuEksekutor | null {
  return kartu.find(({ kelas }) => kelas !== 'antre') ?? null;
}

export interface RingkasanKartu {
  tugas: number;
  temuanOpen?: number;
  terlambat: number;
  hariIni: number;
  draf: number;
  menunggu: number;
}

/** A task with a draft counts as both. */
export function ringkasKartu(kartu: readonly Pick<KartuEksekutor, 'jenis' | 'kelas'>[]): Required<RingkasanKartu> {
  const hitung = (dicari: KelasAntrean) => kartu.filter(({ kelas }) => kelas === dicari).length;
  const bukanTugas: readonly KelasAntrean[] = ['antre', 'temuanOpen'];
  return {
    tugas: kartu.filter(({ jenis, kelas }) => jenis === 'tugas' && !bukanTugas.includes(kelas)).length,
    temuanOpen: hitung('temuanOpen'),
    terlambat: hitung('terlambat'),
    hariIni: hitung('hariIni'),
    draf: hitung('draf'),
    menunggu: hitung('antre'),
  };
}

/**
 * "3 tugas · 2 temuan open · 1 menunggu sinyal"; empty when there is nothing.
 * @public The app itself doesn't call it.
 */
export function teksRingkasKartu({ tugas, draf, temuanOpen = 0, menunggu }: RingkasanKartu): string {
  return gabungTeks(' · ', [
    tugas > 0 && `${tugas} tugas`,
    draf > 0 && `${draf} draf`,
    temuanOpen > 0 && `${temuanOpen} temuan open`,
    menunggu > 0 && `${menunggu} menunggu sinyal`,
  ]);
}
