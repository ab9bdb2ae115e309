import { pengukuranLokal } from '@/features/inspeksi-rutin/aturan/nilai-ukur';
import {
  tingkatTerburuk,
  type AlatTier2,
  type AmbangTier2,
  type PengukuranTier2,
} from '@/features/inspeksi-rutin/aturan/ukur';
import type { FotoBerhash } from '@/shared/laporan/foto-kirim';
import type { KomponenGardu } from '@/shared/master/komponen';

import { jumlahTemuanKirim, type ItemKirim, type KomponenKirim } from '../aturan/daftar-periksa';
import type { GarduIsian, TitikFoto } from '../form/isian';
import { grupFotoAlat, grupFotoKomponen, uraiGrupFoto } from '../komponen';
import { AMBANG_BUKTI_METER, type DetailLaporanGardu, type LaporanLengkap, type Tier } from '../rekaman';

/** How a change names one of its photos. */
export interface FotoRefKomponen {
  group: 'komponen' | 'termal' | 'pd';
  komponen: KomponenGardu;
  index: number;
  hash: string;
}

/** A new inspection, as the form hands it over. */
export interface IsiLaporanGardu {
  id: string;
  tier: Tier;
  tanggalInspeksi: string;
  gardu: GarduIsian;
  /** Where the inspection was recorded. */
  gps: TitikFoto | null;
  catatan: string;
  komponen: readonly KomponenKirim[];
  items: readonly ItemKirim[];
}

/** A correction, with only the parts that change. */
export interface IsiKoreksiGardu {
  id: string;
  alasan: string;
  koreksiAt: string;
  tanggalInspeksi?: string;
  asetGarduId?: string;
  catatan?: string | null;
  komponen?: readonly KomponenKirim[];
  items?: readonly ItemKirim[];
  diambilAt?: string | null;
}

const rapi = (teks: string | null) => teks?.trim() || null;

/** The queue has the component in the name of the group, and the server's payload in a field of its own. */
export const fotoRefs = (refs: readonly FotoBerhash[]): FotoRefKomponen[] =>
  refs.flatMap(({ group, index, hash }) => {
    const asal = uraiGrupFoto(group);
    return asal ? [{ group: asal.jenis, komponen: asal.komponen, index, hash }] : [];
  });

export function payloadSimpan(isi: IsiLaporanGardu, foto: readonly FotoRefKomponen[]) {
  const { id, tier, tanggalInspeksi, gardu, gps, komponen, items } = isi;
  return {
    laporan: {
      id,
      tier,
      tanggalInspeksi,
      asetGarduId: gardu.id,
      kodeGardu: gardu.kodeGardu,
      latitude: gps?.latitude ?? null,
      longitude: gps?.longitude ?? null,
      diambilAt: gps?.diambilAt ?? null,
      catatan: rapi(isi.catatan),
      sumber: 'HP',
      komponen,
      items,
      ...(gardu.up3 && { up3: gardu.up3 }),
      ...(gardu.ulp && { ulp: gardu.ulp }),
    },
    fotoRefs: foto,
  };
}

export function payloadKoreksi(isi: IsiKoreksiGardu, foto: readonly FotoRefKomponen[]) {
  const { id, koreksiAt, alasan, diambilAt, ...bagian } = isi;
  return {
    id,
    koreksiAt,
    sumber: 'HP',
    alasan: rapi(alasan),
    ...bagian,
    ...(diambilAt && { diambilAt }),
    ...(foto.length > 0 && { fotoRefs: foto }),
  };
}

export const payloadBatal = (id: string, alasan: string, batalAt: string, batalkanTemuan: boolean) => ({
  id,
  alasan: alasan.trim(),
  batalAt,
  batalkanTemuan,
});

interface BahanSnapshot {
  isi: IsiLaporanGardu;
  refs: readonly FotoBerhash[];
  ambang: AmbangTier2;
  petugas: { id: string; name: string | null };
  jarakGarduM: number | null;
  sekarang: string;
}

const berkas = (refs: readonly FotoBerhash[], grup: string) =>
  refs.filter(({ group }) => group === grup).map(({ uri }) => uri);

function ukurLokal({ refs, ambang }: BahanSnapshot, { komponen, pengukuran }: KomponenKirim): PengukuranTier2[] | null {
  if (!pengukuran) return null;
  const foto = (alat: AlatTier2) => berkas(refs, grupFotoAlat(alat, komponen));
  return pengukuranLokal(pengukuran, ambang).map((entri) => ({ ...entri, fotoUrls: foto(entri.alat) }));
}

/** The inspection as screens show it until the server has it. */
export function snapshotSimpan(bahan: BahanSnapshot): DetailLaporanGardu {
  const { isi, refs, petugas, jarakGarduM, sekarang } = bahan;
  const { id, tier, tanggalInspeksi, gardu, gps } = isi;
  const jumlahTemuan = jumlahTemuanKirim(isi.komponen);
  const komponen = isi.komponen.map((satu) => ({
    komponen: satu.komponen,
    kondisi: satu.kondisi,
    keterangan: satu.keterangan ?? null,
    fotoUrl: berkas(refs, grupFotoKomponen(satu.komponen))[0] ?? null,
    pengukuran: ukurLokal(bahan, satu),
  }));
  const tingkat = komponen.flatMap(({ pengukuran }) => pengukuran ?? []).map((entri) => entri.tingkat);
  const laporan: Partial<LaporanLengkap> = {
    id,
    idLaporan: '',
    tier,
    status: 'AKTIF',
    sumber: 'HP',
    tanggalInspeksi,
    asetGarduId: gardu.id,
    kodeGardu: gardu.kodeGardu,
    namaGardu: null,
    penyulang: gardu.penyulang,
    up3: gardu.up3,
    ulp: gardu.ulp,
    petugas: petugas.name,
    createdBy: petugas.id,
    kondisi: jumlahTemuan > 0 ? 'TEMUAN' : 'BAIK',
    jumlahTemuan,
    buktiHadir: null,
    jarakGarduM,
    tingkatTerburuk: tingkat.length > 0 ? tingkatTerburuk(tingkat) : null,
    latitude: gardu.latitude,
    longitude: gardu.longitude,
    createdAt: sekarang,
    catatan: rapi(isi.catatan),
    diambilAt: gps?.diambilAt ?? null,
    items: [...isi.items],
    komponen,
  };
  // Whoever reads a snapshot brings it into the shape of a whole record.
  return {
    laporan: laporan as LaporanLengkap,
    temuan: [],
    gardu: null,
    riwayat: [],
    ambangBuktiMeter: AMBANG_BUKTI_METER,
  };
}
