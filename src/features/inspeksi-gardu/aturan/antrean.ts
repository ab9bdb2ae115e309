import type { AlatTier2 } from '@/features/inspeksi-rutin/aturan/ukur';
import type { PendingFoto } from '@/shared/foto-queue/queue/hitung';
import type { FotoDariHp, MutasiAntre } from '@/shared/laporan/antrean-rekaman';
import type { KomponenGardu } from '@/shared/master/komponen';
import { ACCEPTED, GIVEN_UP, UNSETTLED } from '@/shared/mutation-queue/row';
import { objekAtauKosong } from '@/shared/util/nilai';
import { teksTerisi } from '@/shared/util/teks';
import { naik } from '@/shared/util/urutan';

import { uraiGrupFoto } from '../komponen';
import { bacaDetailLaporan, barisDariLaporan, TIPE_MUTASI_LAPORAN_GARDU, type LaporanInspeksiGardu } from '../rekaman';

export type AksiAntrean = keyof typeof TIPE_MUTASI_LAPORAN_GARDU;

export interface KirimAntrean {
  keadaan: 'antre' | 'gagal';
  aksi: AksiAntrean;
  /** Why the server has refused the change. */
  pesan: string | null;
}

/** A row with what waits on this phone. A row of the server that nothing was done to has none of it. */
export interface BarisAntrean extends LaporanInspeksiGardu {
  /** A refused change, or else the last one that waits. */
  kirim?: KirimAntrean | null;
  /** A change waits, whatever was refused before it. */
  menunggu?: AksiAntrean | null;
  /** The server doesn't have this inspection yet. */
  lokal?: boolean;
}

const AKSI = Object.fromEntries(
  Object.entries(TIPE_MUTASI_LAPORAN_GARDU).map(([aksi, type]) => [type, aksi]),
) as Partial<Record<string, AksiAntrean>>;

/** An inspection that was given up because of another change is as lost as a refused one. */
const gagal = ({ status }: MutasiAntre) => GIVEN_UP.includes(status);

const tandaKirim = (mutasi: MutasiAntre, aksi: AksiAntrean): KirimAntrean =>
  gagal(mutasi) ? { keadaan: 'gagal', aksi, pesan: mutasi.lastError } : { keadaan: 'antre', aksi, pesan: null };

function barisBaru(mutasi: MutasiAntre): BarisAntrean | null {
  const laporan = bacaDetailLaporan(mutasi.snapshot)?.laporan;
  if (!laporan) return null;
  const diterima = mutasi.status === ACCEPTED;
  return {
    ...barisDariLaporan(laporan),
    kirim: diterima ? null : tandaKirim(mutasi, 'simpan'),
    menunggu: UNSETTLED.includes(mutasi.status) ? 'simpan' : null,
    lokal: !diterima,
  };
}

function denganPerubahan(baris: BarisAntrean, mutasi: MutasiAntre, aksi: AksiAntrean): BarisAntrean {
  const menunggu = UNSETTLED.includes(mutasi.status);
  const tanda = baris.kirim?.keadaan === 'gagal' || mutasi.status === ACCEPTED ? baris.kirim : tandaKirim(mutasi, aksi);
  const tanggal = aksi === 'koreksi' && menunggu ? teksTerisi(objekAtauKosong(mutasi.payload).tanggalInspeksi) : null;
  return {
    ...baris,
    kirim: tanda,
    menunggu: menunggu ? aksi : baris.menunggu,
    tanggalInspeksi: tanggal ?? baris.tanggalInspeksi,
    status: aksi === 'batal' && !gagal(mutasi) ? 'DIBATALKAN' : baris.status,
  };
}

const terbaruDulu = (a: LaporanInspeksiGardu, b: LaporanInspeksiGardu) =>
  naik(b.tanggalInspeksi, a.tanggalInspeksi) || naik(b.createdAt, a.createdAt);

/**
 * Lays the changes that wait on this phone, in the outbox's order, over rows of any origin, and sorts them by day, the newest
 * first.
 */
export function terapkanAntrean(
  rows: readonly LaporanInspeksiGardu[],
  antrean: readonly MutasiAntre[],
): BarisAntrean[] {
  const peta = new Map<string, BarisAntrean>(rows.map((row) => [row.id, row]));
  for (const mutasi of antrean) {
    const aksi = AKSI[mutasi.type];
    const baris = peta.get(mutasi.resourceId);
    if (aksi === 'simpan') {
      // Only the server gives a number. A row without one is itself a copy of this save.
      const baru = baris?.idLaporan ? null : barisBaru(mutasi);
      if (baru) peta.set(mutasi.resourceId, baru);
    } else if (aksi && baris && mutasi.status !== 'dropped') {
      peta.set(mutasi.resourceId, denganPerubahan(baris, mutasi, aksi));
    }
  }
  return [...peta.values()].sort(terbaruDulu);
}

/** The photos of an inspection that only this phone can show. */
export interface FotoAntrePilah {
  komponen: Partial<Record<KomponenGardu, FotoDariHp[]>>;
  alat: Partial<Record<KomponenGardu, Partial<Record<AlatTier2, FotoDariHp[]>>>>;
}

export function pilahFotoAntre(foto: readonly PendingFoto[]): FotoAntrePilah {
  const pilah: FotoAntrePilah = { komponen: {}, alat: {} };
  for (const satu of foto) {
    const asal = uraiGrupFoto(satu.group);
    if (!asal) continue;
    const { jenis, komponen } = asal;
    if (jenis === 'komponen') (pilah.komponen[komponen] ??= []).push(satu);
    else ((pilah.alat[komponen] ??= {})[jenis === 'termal' ? 'THERMOVISION' : 'PD'] ??= []).push(satu);
  }
  return pilah;
}
