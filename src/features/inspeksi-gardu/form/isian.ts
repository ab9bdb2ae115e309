import { jarakTitikMeter } from '@/features/gardu/aturan/terdekat';
import type { AsetGardu } from '@/features/gardu/rekaman';
import { AMBANG_BAWAAN } from '@/features/inspeksi-rutin/aturan/ukur';
import { lengkapiTersimpan, type TemuanItemIsian } from '@/features/temuan/item';
import type { PickedPhoto } from '@/shared/foto/picked-photo';
import { titikTerpakai, type Koordinat } from '@/shared/geo/koordinat';
import type { KomponenGardu } from '@/shared/master/komponen';
import { nowIsoUtc } from '@/shared/util/wita';

import {
  adaFotoDikirim,
  adaYangDicentang,
  alasanDaftarPeriksaBelum,
  daftarPeriksaDiisi,
  draftDaftarPeriksa,
  garduBeton,
  itemKirimKomponen,
  komponenBelumDisentuh,
  komponenKirimDari,
  type DaftarAwal,
  type DaftarPeriksa,
  type DenganDaftar,
  type DraftKomponen,
} from '../aturan/daftar-periksa';
import {
  alasanCukup,
  bolehFotoLaporan,
  hakKelolaLaporan,
  periksaTanggalLaporan,
  sudahDitindaklanjuti,
  type HakKelola,
  type Pengguna,
} from '../aturan/laporan';
import type { DetailLaporanGardu, TemuanInspeksi, Tier } from '../rekaman';

export type GarduIsian = Pick<
  AsetGardu,
  'id' | 'kodeGardu' | 'up3' | 'ulp' | 'penyulang' | 'zona' | 'alamat' | 'latitude' | 'longitude'
>;

/** Where and when the first camera photo was taken. */
export interface TitikFoto extends Koordinat {
  diambilAt: string;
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
  } satisfies Partial<IsianInspeksi>;
}

/** What the form keeps of a row of the register. */
export function ringkasGardu(aset: AsetGardu): GarduIsian {
  const { id, kodeGardu, up3, ulp, penyulang, zona, alamat, latitude, longitude } = aset;
  return { id, kodeGardu, up3, ulp, penyulang, zona, alamat, latitude, longitude };
}

/**
 * The first camera photo says where and when the inspection was recorded, also after it was taken again. It may be saved much
 * later, somewhere else.
 */
export const denganTitikFoto =
  ({ source, latitude, longitude }: PickedPhoto) =>
  ({ diambilAt, titikFoto }: IsianInspeksi): Partial<IsianInspeksi> => {
    if (source !== 'camera') return {};
    const saat = nowIsoUtc();
    const titik = latitude !== undefined && longitude !== undefined ? { latitude, longitude, diambilAt: saat } : null;
    return { diambilAt: diambilAt ?? saat, titikFoto: titikFoto ?? titik };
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

export const hakKoreksi = ({ laporan, temuan, pengguna }: Koreksi, hari: string): HakKelola =>
  hakKelolaLaporan(laporan, temuan, pengguna, hari);

export const bolehFoto = ({ koreksi }: Pick<IsianInspeksi, 'koreksi'>): boolean =>
  koreksi === null || bolehFotoLaporan(koreksi.laporan, koreksi.pengguna);

/** The finding that somebody has taken up. Whoever is on the way to it must find it at its substation. */
export const temuanPengunci = ({ koreksi }: Pick<IsianInspeksi, 'koreksi'>): TemuanInspeksi | undefined =>
  koreksi?.temuan.find(sudahDitindaklanjuti);

/** A record from before there was a checklist. */
export const laporanLama = ({ koreksi }: Pick<IsianInspeksi, 'koreksi'>): boolean =>
  koreksi !== null && koreksi.laporan.komponen === null;

/** Why the checklist of a stored record can't be changed: it is closed to the user, or an old record has other data. */
export type KunciDaftar = 'tertutup' | 'temuan' | 'ukur';

export function kunciDaftar({ koreksi }: Pick<IsianInspeksi, 'koreksi'>): KunciDaftar | null {
  if (!koreksi) return null;
  const { laporan, temuan } = koreksi;
  if (laporan.isiTertutup) return 'tertutup';
  if (!laporanLama({ koreksi })) return null;
  if (laporan.jumlahTemuan > 0 || temuan.length > 0) return 'temuan';
  return laporan.tier === 2 && laporan.pengukuran?.length ? 'ukur' : null;
}

/** Whether the checklist is part of what is sent. In an old record it is optional, until a component is ticked. */
const daftarIkut = (isian: IsianInspeksi): boolean =>
  kunciDaftar(isian) === null && (!laporanLama(isian) || adaYangDicentang(isian.daftar));

export const fotoIkut = (isian: IsianInspeksi): boolean => daftarIkut(isian) && bolehFoto(isian);

/** What a correction changes. */
export interface Perubahan {
  tanggal: boolean;
  gardu: boolean;
  catatan: boolean;
  daftar: boolean;
  /** The defects within the checklist. */
  items: boolean;
}

const rapi = (catatan: string | null) => catatan?.trim() || null;

export function perubahanKoreksi(isian: IsianInspeksi & { koreksi: Koreksi }): Perubahan {
  const { laporan, awal } = isian.koreksi;
  const asal = { ...isian, ...awal };
  const beda = (kirim: (satu: DenganDaftar) => unknown) => JSON.stringify(kirim(isian)) !== JSON.stringify(kirim(asal));
  const items = beda(itemKirimKomponen);
  const isiBeda = () =>
    laporanLama(isian) || items || beda(komponenKirimDari) || (fotoIkut(isian) && adaFotoDikirim(isian));
  return {
    tanggal: isian.tanggalInspeksi !== laporan.tanggalInspeksi,
    gardu: (isian.gardu?.id ?? null) !== laporan.asetGarduId,
    catatan: !laporan.isiTertutup && rapi(isian.catatan) !== rapi(laporan.catatan),
    daftar: daftarIkut(isian) && isiBeda(),
    items,
  };
}

const adalahKoreksi = (isian: IsianInspeksi): isian is IsianInspeksi & { koreksi: Koreksi } => isian.koreksi !== null;

function adaPerubahan(isian: IsianInspeksi & { koreksi: Koreksi }): boolean {
  const { tanggal, gardu, catatan, daftar } = perubahanKoreksi(isian);
  return tanggal || gardu || catatan || daftar;
}

/** Whether the form holds input that would be lost. A chosen substation alone is none. */
export function isianKotor(isian: IsianInspeksi, hariIni: string): boolean {
  if (adalahKoreksi(isian)) return isian.alasan.trim() !== '' || adaPerubahan(isian);
  return daftarPeriksaDiisi(isian) || isian.catatan.trim() !== '' || isian.tanggalInspeksi !== hariIni;
}

/** Why the form can't be saved yet, for "Belum bisa disimpan: ". */
export function alasanBelum(isian: IsianInspeksi, hariIni: string): string | null {
  const { gardu, koreksi } = isian;
  const tanggal = periksaTanggalLaporan(isian.tanggalInspeksi, hariIni);
  if (tanggal) return tanggal;
  if (!gardu) return 'pilih gardu';
  if (!titikGardu(gardu)) return `gardu ${gardu.kodeGardu} belum berkoordinat — lengkapi di Kelola Aset Gardu`;

  const asal = koreksi && !laporanLama(isian) ? koreksi.awal : null;
  const daftar = daftarIkut(isian) ? alasanDaftarPeriksaBelum(isian, { bolehFoto: bolehFoto(isian), asal }) : null;
  if (daftar || !adalahKoreksi(isian)) return daftar;

  if (!adaPerubahan(isian)) return 'belum ada yang diubah';
  const kurang = hakKoreksi(isian.koreksi, hariIni).wajibAlasan && !alasanCukup(isian.alasan);
  return kurang ? 'isi alasan koreksi' : null;
}

/** What has to be asked again when the form is saved, since the day may have changed while it was open. */
export function alasanTerlambat({ tanggalInspeksi, koreksi, alasan }: IsianInspeksi, hariIni: string): string | null {
  const tanggal = periksaTanggalLaporan(tanggalInspeksi, hariIni);
  if (tanggal) return tanggal;
  const kurang = koreksi && hakKoreksi(koreksi, hariIni).wajibAlasan && !alasanCukup(alasan);
  return kurang ? 'isi alasan koreksi (wajib — sudah lewat hari simpan laporan)' : null;
}
