import { pengukuranLokal } from '@/features/inspeksi-rutin/aturan/nilai-ukur';
import {
  AMBANG_BAWAAN,
  angkaAlat,
  rapikanAlat,
  tingkatTerburuk,
  type AmbangTier2,
} from '@/features/inspeksi-rutin/aturan/ukur';
import { bacaSalinanAmbang } from '@/features/inspeksi-rutin/data/ambang';
import { itemOtomatisTier } from '@/shared/master/alat-ukur';
import { seenBy } from '@/shared/mutation-queue/isian';
import type { MutationQueueRow } from '@/shared/mutation-queue/row';
import { bacaSalinan, type UbahSalinan } from '@/shared/offline/offline-cache';
import { parseJson } from '@/shared/util/json';
import { objekAtauKosong } from '@/shared/util/nilai';
import { only } from '@/shared/versi/medan';

import type { KomponenKirim } from '../aturan/daftar-periksa';
import type { GarduIsian } from '../form/isian';
import { petaStatusKomponen, type KomponenHasil } from '../komponen';
import { bacaDetailLaporan, RESOURCE_LAPORAN_GARDU, type LaporanLengkap } from '../rekaman';
import type { IsiKoreksiGardu } from './payload';

/** What was stored of a component keeps its photos, and a value that the server has graded keeps its level. */
function hasilBaru(dikirim: KomponenKirim, lama: KomponenHasil | undefined, ambang: AmbangTier2): KomponenHasil {
  const { komponen, kondisi, keterangan = null, pengukuran } = dikirim;
  if (kondisi === 'TIDAK_ADA') return { komponen, kondisi, keterangan: null, fotoUrl: null, pengukuran: null };
  const tersimpan = lama?.pengukuran ?? [];
  const ukur = pengukuranLokal(pengukuran ?? [], ambang, tersimpan).map((satu) => ({
    ...satu,
    fotoUrls: tersimpan.find(({ alat }) => alat === satu.alat)?.fotoUrls ?? [],
  }));
  return {
    komponen,
    kondisi,
    keterangan,
    fotoUrl: lama?.fotoUrl ?? null,
    pengukuran: ukur.length > 0 ? ukur : null,
  };
}

const nilaiUkur = (hasil: KomponenHasil | undefined) =>
  JSON.stringify(hasil?.pengukuran?.map((satu) => [satu.alat, angkaAlat(satu), satu.tingkat]));

type Daftar = Pick<LaporanLengkap, 'komponen' | 'items'>;

/** The checklist after a correction, with all that follows from it. */
function daftarBaru({ komponen: dikirim, items }: Partial<IsiKoreksiGardu>, lama: Daftar, ambang: AmbangTier2) {
  if (!dikirim) return {};
  const semula = (kode: string | null) => lama.komponen?.find(({ komponen }) => komponen === kode);
  const komponen = dikirim.map((satu) => hasilBaru(satu, semula(satu.komponen), ambang));
  // The server makes items of the measurements. What it makes of new values is known once the inspection is read again.
  const terukurSama = komponen.filter((hasil) => nilaiUkur(hasil) === nilaiUkur(semula(hasil.komponen)));
  const otomatis = lama.items.filter(
    (item) => itemOtomatisTier(item.kategori) && terukurSama.some((hasil) => hasil.komponen === item.komponen),
  );
  const milikPetugas = items ?? lama.items.filter(({ kategori }) => !itemOtomatisTier(kategori));
  const bertemuan = komponen.filter(({ kondisi }) => kondisi === 'TEMUAN').map((hasil) => hasil.komponen);
  const ukur = komponen.flatMap(({ pengukuran }) => pengukuran ?? []);
  return {
    komponen,
    statusKomponen: petaStatusKomponen(komponen),
    items: [...milikPetugas.filter((item) => bertemuan.some((kode) => kode === item.komponen)), ...otomatis],
    kondisi: bertemuan.length > 0 ? 'TEMUAN' : 'BAIK',
    jumlahTemuan: bertemuan.length,
    alat: rapikanAlat(ukur.map(({ alat }) => alat)),
    tingkatTerburuk: ukur.length > 0 ? tingkatTerburuk(ukur.map(({ tingkat }) => tingkat)) : null,
  };
}

/** The inspections of the old substation aren't those of the new one. */
function tempatBaru({ id, kodeGardu, penyulang, up3, ulp, alamat, latitude, longitude }: GarduIsian) {
  return {
    laporan: { asetGarduId: id, kodeGardu, namaGardu: null, penyulang, up3, ulp, latitude, longitude },
    gardu: { id, kodeGardu, alamat, latitude, longitude },
    riwayat: [],
  };
}

/**
 * What an accepted correction makes of the offline copies of its inspection. Screens don't show it while it waits, so without this
 * they would have the old values until the inspection is read again. Its findings are only known then.
 */
export async function koreksiDiSalinan(koreksi: MutationQueueRow): Promise<UbahSalinan> {
  const isi = objekAtauKosong(parseJson(koreksi.payload)) as Partial<IsiKoreksiGardu>;
  const gardu = seenBy(koreksi)?.gardu as GarduIsian | undefined;
  const tempat = gardu && gardu.id === isi.asetGarduId ? tempatBaru(gardu) : null;
  const ambang = (await bacaSalinanAmbang())?.ambang ?? AMBANG_BAWAAN;
  // The copy in the list only has the components' marks.
  const utuh = bacaDetailLaporan((await bacaSalinan(RESOURCE_LAPORAN_GARDU, koreksi.resource_id))?.data)?.laporan;
  return (salinan) => {
    const laporan = bacaDetailLaporan(salinan)?.laporan;
    const lama = laporan?.komponen ? laporan : utuh;
    return {
      ...tempat,
      laporan: {
        ...only({ ...isi }, ['tanggalInspeksi', 'catatan', 'diambilAt']),
        ...tempat?.laporan,
        ...daftarBaru(isi, lama ?? { komponen: null, items: [] }, ambang),
      },
    };
  };
}
