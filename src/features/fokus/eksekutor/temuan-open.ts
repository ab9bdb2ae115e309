import { resolveEksekusiRoute } from '@/features/work-order/rute';
import { idTemuanDiKotakTugas, tanpaYangDiKotakTugas } from '@/features/work-order/tugas/aturan';
import { LABEL_JENIS_TUGAS, type ItemTugas } from '@/features/work-order/tugas/item';
import type { Role } from '@/shared/auth/roles';
import type { Letak } from '@/shared/geo/koordinat';
import { gabungTeks } from '@/shared/util/teks';
import { naik } from '@/shared/util/urutan';

import { jarakKe } from '../antrean/susun';
import type { BarisTemuanOpen } from '../data/rekaman-temuan-open';

/** How many open findings the queue offers: the nearest ones. */
export const MAKS_TEMUAN_OPEN = 100;
const PANJANG_RINGKASAN = 160;

/** "p 2 (tinggi)" as "P2"; null for a priority without such a code. */
export function kodePrioritas(teks: string | null | undefined): string | null {
  const angka = /^\s*p\s*(\d)/i.exec(teks ?? '')?.[1];
  return angka ? `P${angka}` : null;
}

export function prioritasTerdesak(items: readonly { prioritas: string | null }[]): string | null {
  const kode = items.flatMap(({ prioritas }) => kodePrioritas(prioritas) ?? []);
  return kode.reduce<string | null>((terdesak, satu) => (terdesak === null || satu < terdesak ? satu : terdesak), null);
}

function objekTemuan({ segmen, penyulang, zona, ulp }: BarisTemuanOpen): string {
  if (segmen) return /^segmen\b/i.test(segmen) ? segmen : `Segmen ${segmen}`;
  return gabungTeks(' · ', [penyulang, zona]) || ulp || 'Lokasi tidak tercatat';
}

/** An open finding as a task that its reader may take up. */
export function tugasDariTemuanOpen(baris: BarisTemuanOpen): ItemTugas {
  const { id, idLaporan, klasifikasi, createdAt, adaFoto, items } = baris;
  const jenis = klasifikasi === 'VEGETASI' ? 'temuan_vegetasi' : 'temuan_non_vegetasi';
  return {
    sumber: 'TEMUAN',
    id,
    kode: idLaporan,
    jenis,
    jenisLabel: LABEL_JENIS_TUGAS[jenis],
    objek: objekTemuan(baris),
    kodeGardu: null,
    penyulang: baris.penyulang,
    zona: baris.zona,
    segmen: baris.segmen,
    up3: baris.up3,
    ulp: baris.ulp,
    ulpKey: baris.ulpKey,
    subUlp: null,
    latitude: baris.latitude,
    longitude: baris.longitude,
    peran: null,
    statusTampil: 'DITUGASKAN',
    statusAsli: 'OPEN',
    tenggat: null,
    prioritas: null,
    terlambat: false,
    ringkasan: baris.deskripsi.slice(0, PANJANG_RINGKASAN),
    dibuatOleh: null,
    dibuatPada: createdAt,
    diperbarui: createdAt,
    itemTemuan: items.map(({ kategori, jenis: jenisItem, jumlah }) => ({ kategori, jenis: jenisItem, jumlah })),
    foto: adaFoto ? { grup: 'kondisi', urutan: 0, temuanId: id, jenis: null, url: null } : null,
    dariCache: false,
    temuanOpen: true,
    prioritasTemuan: prioritasTerdesak(items),
  };
}

interface Pilihan {
  /** The task box: what it holds isn't offered again. */
  kotak: readonly ItemTugas[];
  role: Role | null;
  pemantau: boolean;
  posisi: Letak | null;
  maks?: number;
}

/** The findings on the network that this role could take up, the nearest first. */
export function tugasTemuanOpen(
  daftar: readonly BarisTemuanOpen[],
  { kotak, role, pemantau, posisi, maks = MAKS_TEMUAN_OPEN }: Pilihan,
): ItemTugas[] {
  return tanpaYangDiKotakTugas(daftar, idTemuanDiKotakTugas(kotak))
    .filter(
      ({ status, objek, kodeGardu, asetGarduId, delegatedToRole, klasifikasi }) =>
        status === 'OPEN' &&
        (objek === null || objek === 'JARINGAN') &&
        !kodeGardu &&
        !asetGarduId &&
        !delegatedToRole &&
        (pemantau || resolveEksekusiRoute(role, klasifikasi) !== null),
    )
    .map((baris) => ({ baris, jarak: jarakKe(posisi, baris.latitude, baris.longitude) ?? Infinity }))
    .sort(
      (a, b) =>
        (a.jarak === b.jarak ? 0 : a.jarak - b.jarak) ||
        naik(a.baris.createdAt, b.baris.createdAt) ||
        a.baris.id.localeCompare(b.baris.id),
    )
    .slice(0, maks)
    .map(({ baris }) => tugasDariTemuanOpen(baris));
}
