import * as v from 'valibot';

import type { AmbangTier2 } from '@/features/inspeksi-rutin/aturan/ukur';
import { temuanItemSchema, temuanPatchSchema } from '@/shared/schemas/temuan';
import { isJumlahValid } from '@/shared/util/angka';

import { adaItemVegetasi, type TemuanItemIsian } from '../item';
import { alasanTier2Belum } from '../tier';
import { itemsKirim, mengukur, nilaiUkurTemuan, terisi, titikIsian, type IsianTemuan } from './isian';

const MAKS_ITEM = 50;

function periksaTitik(isian: IsianTemuan): string | null {
  const { latitude, longitude, dimuat } = isian;
  const kosong = `${latitude}${longitude}`.trim() === '';
  if (kosong && dimuat && !dimuat.adaTitik) return null;
  if (kosong) return 'Koordinat wajib diisi';
  return titikIsian(isian) ? null : 'Koordinat tidak valid';
}

function periksaTempat({ objek, gardu, up3, ulp, dimuat }: IsianTemuan): string | null {
  // Where a sent finding belongs is only shown, so that nobody could mend it here.
  if (dimuat?.ubahSemua === false) return null;
  if (objek === 'GARDU') {
    if (!gardu) return 'Gardu wajib dipilih';
    return up3.trim() && ulp.trim() ? null : 'Gardu ini belum punya UP3 atau ULP di data aset. Pilih gardu lain.';
  }
  if (!up3.trim()) return 'UP3 wajib diisi';
  return ulp.trim() ? null : 'ULP wajib diisi';
}

function periksaTemuan(isian: IsianTemuan, ambang: AmbangTier2): string | null {
  const isi = isian.items.filter(terisi);
  if (mengukur(isian)) {
    const alasan = alasanTier2Belum(nilaiUkurTemuan(isian), ambang);
    if (alasan) return alasan;
    return adaItemVegetasi(isi)
      ? 'Temuan alat ukur tidak bisa berisi item vegetasi. Hapus itemnya, atau pilih Tier 1.'
      : null;
  }
  return isi.length === 0 && !isian.klasifikasi ? 'Tambahkan minimal 1 jenis temuan' : null;
}

function periksaItems(items: readonly TemuanItemIsian[]): string | null {
  const isi = items.filter(terisi);
  const salah = isi.findIndex(({ jumlah }) => !isJumlahValid(jumlah) || parseInt(jumlah, 10) < 1);
  if (salah >= 0) return `Item ${salah + 1}: jumlah wajib minimal 1`;
  if (isi.length > MAKS_ITEM) return `Paling banyak ${MAKS_ITEM} jenis temuan`;
  const terlalu = itemsKirim(items).findIndex((item) => !v.is(temuanItemSchema, item));
  return terlalu < 0 ? null : `Item ${terlalu + 1}: isian terlalu panjang atau jumlahnya terlalu besar`;
}

/** The server takes no empty description in an edit, so that one can't be cleared. */
function periksaDeskripsi({ deskripsi, dimuat }: IsianTemuan): string | null {
  const teks = deskripsi.trim();
  if (teks.length > 2000) return 'Deskripsi maksimal 2000 karakter';
  if (!dimuat || dimuat.ubahSemua) return null;
  if (teks === '') return dimuat.adaDeskripsi ? 'Deskripsi yang sudah terkirim tidak bisa dikosongkan' : null;
  return v.is(temuanPatchSchema, { deskripsi: teks }) ? null : 'Deskripsi minimal 3 huruf';
}

/** The message of the first rule that fails, or null. */
export function periksaIsian(isian: IsianTemuan, ambang: AmbangTier2): string | null {
  return (
    (isian.tanggal ? null : 'Tanggal temuan wajib diisi') ??
    periksaTitik(isian) ??
    periksaTempat(isian) ??
    periksaTemuan(isian, ambang) ??
    periksaItems(isian.items) ??
    periksaDeskripsi(isian)
  );
}
