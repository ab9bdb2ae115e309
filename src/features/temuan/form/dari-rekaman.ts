import { EditTertutup } from '@/components/form/layar/use-muat-edit';
import { TANPA_TITIK, titikDari } from '@/components/form/titik/aturan';
import { bacaPengukuran, tierDari, type PengukuranTier2 } from '@/features/inspeksi-rutin/aturan/ukur';
import { ukurIsianDari } from '@/features/inspeksi-rutin/form/ukur';
import { useAuth } from '@/shared/auth/store';
import type { Photos } from '@/shared/form/photos';
import { getFotoAntrean, type FotoAntrean } from '@/shared/foto-queue/queue/hitung';
import type { HasilBaca } from '@/shared/laporan/baca-rekaman';
import { fotoDariAntrean, fotoTersimpan } from '@/shared/laporan/foto-tersimpan';
import { hariIniLokal } from '@/shared/util/hari';
import { stripPrefix } from '@/shared/util/kunci-wilayah';

import { alamatFotoTemuan, grupFotoTemuan } from '../foto';
import { hakTemuan } from '../hak';
import { newTemuanItemKey, type TemuanItemIsian } from '../item';
import { bisaUbahSemua } from '../outbox';
import type { ItemTemuanRecord, TemuanRecord } from '../rekaman';
import { GRUP_FOTO, sidikTetap, sidikUkurIsian, type GarduIsian, type IsianTemuan } from './isian';

export function itemsDari(items: readonly ItemTemuanRecord[] | null | undefined): TemuanItemIsian[] {
  return (items ?? []).map(({ masterTemuanId, kategori, jenis, prioritas, jumlah }) => ({
    key: newTemuanItemKey(),
    masterTemuanId: masterTemuanId ?? null,
    kategori: kategori ?? '',
    jenis: jenis ?? '',
    prioritas: prioritas ?? '',
    jumlah: String(jumlah ?? 1),
  }));
}

function garduDari({ asetGarduId, gardu, kodeGardu, ulp, penyulang, zona }: TemuanRecord): GarduIsian | null {
  if (!asetGarduId) return null;
  return {
    id: asetGarduId,
    kodeGardu: gardu?.kodeGardu ?? kodeGardu ?? 'Gardu',
    ulp: ulp ?? null,
    penyulang: penyulang ?? null,
    zona: zona ?? null,
    alamat: gardu?.alamat ?? null,
    latitude: gardu?.latitude ?? null,
    longitude: gardu?.longitude ?? null,
  };
}

/** The photos of a finding that is only on this phone. The queue knows them better than the record does. */
function fotoDiHp(antrean: readonly FotoAntrean[]): Photos {
  const grup = GRUP_FOTO.map((group) => {
    const milik = antrean.filter((foto) => foto.group === group).sort((a, b) => a.index - b.index);
    return [group, milik.map((foto) => ({ ...fotoDariAntrean(foto), badge: 'ANTRE' }))] as const;
  });
  return Object.fromEntries(grup);
}

/** The photos of a finding that the server has. They are only shown. */
function fotoDiServer(temuan: TemuanRecord, antrean: readonly FotoAntrean[]): Photos {
  const grup = grupFotoTemuan(temuan).map(({ key, urls }) => {
    const sumber = { id: temuan.id, group: key, urls, alamat: alamatFotoTemuan, antrean };
    return [key, fotoTersimpan(sumber)] as const;
  });
  return Object.fromEntries(grup);
}

/** A finding in the form, with what can be changed of it. The outbox decides that, never the link. */
export async function muatTemuan(
  temuan: TemuanRecord,
  { belumDiServer }: Pick<HasilBaca<TemuanRecord>, 'belumDiServer'>,
): Promise<IsianTemuan | EditTertutup> {
  const { user } = useAuth.getState();
  if (!hakTemuan({ temuan, user, adaLaporan: false, belumDiServer }).edit) {
    return new EditTertutup(
      'Statusnya sudah berubah, atau peran Anda tidak boleh mengubahnya.',
      'Temuan tidak bisa diubah',
    );
  }
  const [ubahSemua, antrean] = await Promise.all([bisaUbahSemua(temuan.id), getFotoAntrean('temuan', temuan.id)]);
  const { latitude, longitude, klasifikasi, inspeksiHasilId } = temuan;
  const adaTitik = typeof latitude === 'number' && typeof longitude === 'number';
  const pengukuran: readonly PengukuranTier2[] | null = bacaPengukuran(temuan.pengukuran);
  const tier = tierDari(temuan.tier);
  const dariPatroli = !!inspeksiHasilId;

  const isian: IsianTemuan = {
    objek: temuan.objek === 'GARDU' ? 'GARDU' : 'JARINGAN',
    tanggal: temuan.tanggalTemuan?.slice(0, 10) || hariIniLokal(),
    up3: stripPrefix(temuan.up3, 'UP3'),
    ulp: stripPrefix(temuan.ulp, 'ULP'),
    penyulang: temuan.penyulang ?? '',
    zona: temuan.zona ?? '',
    segmen: temuan.segmen ?? '',
    subUlp: '',
    ...(adaTitik ? titikDari({ latitude, longitude }, 'MANUAL') : TANPA_TITIK),
    titikSaran: null,
    ocrStatus: null,
    ocrTerakhir: null,
    deskripsi: temuan.deskripsi ?? '',
    klasifikasi: klasifikasi === 'VEGETASI' || klasifikasi === 'NON_VEGETASI' ? klasifikasi : null,
    gardu: temuan.objek === 'GARDU' ? garduDari(temuan) : null,
    items: itemsDari(temuan.items),
    tier,
    ukur: ukurIsianDari(ubahSemua && !dariPatroli && tier === 2 ? pengukuran : null),
    photos: ubahSemua ? fotoDiHp(antrean) : fotoDiServer(temuan, antrean),
    dimuat: null,
  };
  return {
    ...isian,
    dimuat: {
      ubahSemua,
      dariPatroli,
      pengukuran,
      adaDeskripsi: isian.deskripsi.trim() !== '',
      adaTitik,
      items: isian.items,
      ...(ubahSemua && { awal: isian }),
      sidikUkur: sidikUkurIsian(isian),
      sidikTetap: sidikTetap(isian),
    },
  };
}
