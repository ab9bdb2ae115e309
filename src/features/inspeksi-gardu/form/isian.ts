import type { DariRekaman } from '@/components/form/layar/use-muat-edit';
import { memperjelas } from '@/components/lokasi/pemilih/aturan';
import { jarakTitikMeter } from '@/features/gardu/aturan/terdekat';
import type { AsetGardu } from '@/features/gardu/rekaman';
import { AMBANG_BAWAAN } from '@/features/inspeksi-rutin/aturan/ukur';
import { lengkapiTersimpan, type TemuanItemIsian } from '@/features/temuan/item';
import type { PickedPhoto } from '@/shared/foto/picked-photo';
import { titikTerpakai, type Koordinat } from '@/shared/geo/koordinat';
import type { KomponenGardu } from '@/shared/master/komponen';
import { nowIsoUtc } from '@/shared/util/wita';

import {
  draftDaftarPeriksa,
  garduBeton,
  komponenBelumDisentuh,
  type DaftarAwal,
  type DaftarPeriksa,
  type DenganDaftar,
  type DraftKomponen,
} from '../aturan/daftar-periksa';
import type { Pengguna } from '../aturan/laporan';
import type { DetailLaporanGardu, Tier } from '../rekaman';

export type GarduIsian = Pick<
  AsetGardu,
  'id' | 'kodeGardu' | 'up3' | 'ulp' | 'penyulang' | 'zona' | 'alamat' | 'latitude' | 'longitude'
>;

/** Where and when the inspection was recorded; see `denganTitikFoto`. */
export interface TitikFoto extends Koordinat {
  diambilAt: string;
  accuracy?: number;
}

/** The record that a correction was opened for. All changes are measured against it. */
export interface Koreksi extends Pick<DetailLaporanGardu, 'laporan' | 'temuan'> {
  awal: DaftarAwal;
  pengguna: Pengguna;
}

export interface IsianInspeksi extends DenganDaftar {
  tanggalInspeksi: string;
  gardu: GarduIsian | null;
  /** The fuse cut-outs as they are when the choice of the substation has taken their tick. */
  fcoDilepas?: DraftKomponen;
  catatan: string;
  /** The reason of a correction. */
  alasan: string;
  titikFoto: TitikFoto | null;
  diambilAt: string | null;
  /** Null for a new inspection. */
  koreksi: Koreksi | null;
}

export const isianBaru = (tier: Tier, hariIni: string): IsianInspeksi => ({
  tier,
  ambang: AMBANG_BAWAAN,
  ...draftDaftarPeriksa(null, tier),
  tanggalInspeksi: hariIni,
  gardu: null,
  catatan: '',
  alasan: '',
  titikFoto: null,
  diambilAt: null,
  koreksi: null,
});

/** What a correction begins without. The limits of the measurements are the app's own, and come by themselves. */
export type KoreksiKurang = 'ambang' | 'alasan' | 'titikFoto' | 'diambilAt' | 'fcoDilepas';

/** The values of a correction, from its record. */
export function isianKoreksi({ laporan, temuan, gardu }: DetailLaporanGardu, pengguna: Pengguna) {
  const { tier, tanggalInspeksi, catatan, asetGarduId, kodeGardu, up3, ulp, penyulang } = laporan;
  const awal = draftDaftarPeriksa(laporan, tier);
  return {
    tier,
    ...awal,
    tanggalInspeksi,
    catatan: catatan ?? '',
    gardu:
      asetGarduId === null
        ? null
        : {
            id: asetGarduId,
            kodeGardu,
            up3,
            ulp,
            penyulang,
            zona: null,
            alamat: gardu?.alamat ?? null,
            latitude: gardu?.latitude ?? laporan.latitude,
            longitude: gardu?.longitude ?? laporan.longitude,
          },
    koreksi: { laporan, temuan, awal, pengguna },
  } satisfies DariRekaman<IsianInspeksi, KoreksiKurang>;
}

/** What the form keeps of a row of the register. */
export function ringkasGardu(aset: AsetGardu): GarduIsian {
  const { id, kodeGardu, up3, ulp, penyulang, zona, alamat, latitude, longitude } = aset;
  return { id, kodeGardu, up3, ulp, penyulang, zona, alamat, latitude, longitude };
}

/**
 * The first camera photo says where and when the inspection was recorded, also after it was taken again. It may be saved much
 * later, somewhere else. Where the phone knew its place only roughly, the first photo with the exact one says where.
 */
export const denganTitikFoto =
  ({ source, stampedAt, latitude, longitude, accuracy }: PickedPhoto) =>
  ({ diambilAt, titikFoto }: IsianInspeksi): Partial<IsianInspeksi> => {
    if (source !== 'camera') return {};
    const saat = nowIsoUtc(stampedAt);
    const isi = { diambilAt: diambilAt ?? saat };
    if (latitude === undefined || longitude === undefined) return isi;
    const titik = { latitude, longitude, accuracy, diambilAt: titikFoto?.diambilAt ?? saat };
    return { ...isi, titikFoto: titikFoto && !memperjelas(titikFoto, titik) ? titikFoto : titik };
  };

/** Changes one component, and leaves the others as they are. */
export const ubahKomponen =
  (kode: KomponenGardu, ubah: (lama: DraftKomponen) => Partial<DraftKomponen>) =>
  ({ daftar }: IsianInspeksi): Pick<IsianInspeksi, 'daftar'> => ({
    daftar: { ...daftar, [kode]: { ...daftar[kode], ...ubah(daftar[kode]) } },
  });

/**
 * Takes over items that the master data completed. The loaded checklist gets the same, unless the user has changed the
 * item: what the app adds by itself is no change of the record.
 */
export const lengkapiItem =
  (kode: KomponenGardu, lengkap: readonly TemuanItemIsian[]) =>
  (isian: IsianInspeksi): Pick<IsianInspeksi, 'daftar' | 'koreksi'> => {
    const { koreksi, daftar } = isian;
    const dilengkapi = { kini: daftar[kode].items, lengkap };
    const awal = koreksi?.awal.daftar;
    const denganAwal = (milik: DaftarPeriksa): DaftarPeriksa => ({
      ...milik,
      [kode]: { ...milik[kode], items: lengkapiTersimpan(milik[kode].items, dilengkapi) },
    });
    return {
      ...ubahKomponen(kode, () => ({ items: lengkap }))(isian),
      koreksi: koreksi && awal ? { ...koreksi, awal: { ...koreksi.awal, daftar: denganAwal(awal) } } : koreksi,
    };
  };

/**
 * Chooses a substation. One in a building usually has no fuse cut-outs, so these lose their tick while nothing was entered,
 * and get it back with another substation. Whoever has touched them since has decided for themselves.
 */
export const denganGardu =
  (aset: AsetGardu) =>
  (isian: IsianInspeksi): Partial<IsianInspeksi> => {
    const gardu = ringkasGardu(aset);
    if (gardu.id === isian.gardu?.id) return { gardu };
    const { FCO } = isian.daftar;
    const daftar = { ...isian.daftar, FCO: FCO === isian.fcoDilepas ? { ...FCO, ada: true } : FCO };
    // The substation of a stored record was inspected already.
    const disarankan = garduBeton(aset.jenis) && gardu.id !== isian.koreksi?.laporan.asetGarduId && !laporanLama(isian);
    if (!disarankan || !komponenBelumDisentuh({ ...isian, daftar }, 'FCO')) return { gardu, daftar };
    const fcoDilepas = { ...daftar.FCO, ada: false };
    return { gardu, daftar: { ...daftar, FCO: fcoDilepas }, fcoDilepas };
  };

/** The substation's place. One without coordinates, or with 0 for both, has none. */
export const titikGardu = (gardu: GarduIsian | null): Koordinat | null =>
  titikTerpakai(gardu?.latitude, gardu?.longitude);

/** The distance to the substation from where the inspection is recorded, in whole metres. */
export function jarakGardu(gardu: GarduIsian | null, titik: Koordinat | null): number | null {
  const tujuan = titikGardu(gardu);
  return tujuan && titik ? Math.round(jarakTitikMeter(titik, tujuan)) : null;
}

/** A record from before there was a checklist. */
export const laporanLama = ({ koreksi }: Pick<IsianInspeksi, 'koreksi'>): boolean =>
  koreksi !== null && koreksi.laporan.komponen === null;
