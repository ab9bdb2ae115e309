import type { QueryClient } from '@tanstack/react-query';

import { asetTiangApi } from '@/features/aset-tiang/api';
import { ISIAN_KOSONG, titikIsian, type IsianTiang } from '@/features/aset-tiang/form/isian';
import { buatSimpanTiangBaru } from '@/features/aset-tiang/kirim';
import type { DetailTiang } from '@/features/aset-tiang/rekaman';
import type { Letak } from '@/shared/geo/koordinat';

import { asetJtmTulisApi } from '../api';
import type { TiangBingkai, WilayahTulis } from '../rekaman-segmen';

/** The fields of a new pole. All but the number stay for the next one. */
export interface IsianTiangBaru {
  nomor: string;
  ukuran: string;
  jenis: string;
  sirkuit: string;
  /** Whether the pole joins the line as soon as it is created. */
  masukkan: boolean;
  /** The ULP of the new pole. Empty for the line's own. */
  ulpKey: string;
}

/** The card of a new pole as the form of the pole register would have it. */
export const isianRegister = (tiang: IsianTiangBaru, { lat, lng }: Letak, ulpKey: string): IsianTiang => ({
  ...ISIAN_KOSONG,
  nomorTiang: tiang.nomor,
  latitude: String(lat),
  longitude: String(lng),
  jenis: tiang.jenis,
  ukuranTiang: tiang.ukuran,
  jumlahSirkuit: tiang.sirkuit,
  ulpKey,
});

/** A pole of the register as the editor's map has it. */
export function keTiangBingkai(tiang: DetailTiang): TiangBingkai {
  const urutan = tiang.saluranJtm.map((saluran) => saluran.urutan);
  return { ...tiang, saluran: tiang.saluranJtm.map((saluran) => saluran.id), urutanMaks: Math.max(0, ...urutan) };
}

export type SimpanTiangLine = ReturnType<typeof buatSimpanTiangLine>;

/** Makes the save of one new pole of the line editor, which answers the pole as the server has it. */
export function buatSimpanTiangLine(client: QueryClient) {
  let dijawab: TiangBingkai | null = null;
  async function tambah(isian: IsianTiang, { up3Key, ulpKey }: Pick<WilayahTulis, 'up3Key' | 'ulpKey'>) {
    const { latitude, longitude } = titikIsian(isian);
    dijawab = await asetJtmTulisApi.tambahTiang({
      up3Key,
      ulpKey,
      latitude: latitude!,
      longitude: longitude!,
      nomorTiang: isian.nomorTiang.trim() || undefined,
      jenis: isian.jenis || undefined,
      ukuranTiang: isian.ukuranTiang.trim() || undefined,
      jumlahSirkuit: isian.jumlahSirkuit ? Number(isian.jumlahSirkuit) : null,
    });
    return dijawab.id;
  }
  const simpan = buatSimpanTiangBaru(client, { tambah });
  return async (isian: IsianTiang, wilayah: WilayahTulis): Promise<TiangBingkai | null> => {
    const id = await simpan(isian, wilayah);
    return dijawab ?? (id === null ? null : keTiangBingkai(await asetTiangApi.detail(id)));
  };
}
