import type { Kolase } from '@/components/form/foto/use-collage-builder';
import { angkaKoordinat } from '@/components/form/titik/aturan';
import { eksekutorUntukKirim } from '@/components/laporan/form/eksekutor';
import { titikDariIsian } from '@/components/lokasi/isian-koordinat';
import type { Asal } from '@/shared/form/asal';
import { createSingleParentLaporanV2 } from '@/shared/laporan/buat';
import { siapkanFotoSlot } from '@/shared/laporan/foto-form';
import type { KolomLaporan } from '@/shared/laporan/kolom';

import { TEMPAT_FOTO } from './aturan';
import { aturanSubUlp, type IsianTebang, type Pelapor } from './form/isian';

/** What a new report and an edit send alike. */
function kolomBersama(isian: IsianTebang) {
  const { tanggal, statusPadam, up3, ulp, zona, segmen, jenisPohon, diameter } = isian;
  return {
    up3,
    ulp,
    penyulang: isian.penyulang || null,
    zona,
    segmen,
    tanggal,
    statusPadam,
    jenisPohon,
    diameter,
    jumlahPohon: isian.jumlah,
    kondisiPekerjaan: isian.kondisi,
  };
}

export function headerTebang(isian: IsianTebang, user: Pelapor) {
  const subUlp = aturanSubUlp(user) === 'dari-akun' ? user?.subUlp : isian.subUlp;
  return {
    ...kolomBersama(isian),
    subUlp: subUlp?.trim() || null,
    latitude: angkaKoordinat(isian.latitude),
    longitude: angkaKoordinat(isian.longitude),
    keterangan: isian.catatan.trim() || null,
    ...eksekutorUntukKirim(user?.role, isian),
  } satisfies KolomLaporan<'penebangan_ekstra'>;
}

interface Kiriman {
  isian: IsianTebang;
  asal: Asal;
  kolase: Pick<Kolase, 'untukKirim'>;
}

/** Queues a new report with its photos and its submission. Returns its id. */
export async function createPenebanganEkstraV2({ isian, asal, kolase }: Kiriman, user: Pelapor): Promise<string> {
  const gabungan = await kolase.untukKirim(() => asal.progress('Membuat collage...'));
  asal.progress('Menyimpan draft...');
  const refs = await siapkanFotoSlot(isian, TEMPAT_FOTO, gabungan);
  return createSingleParentLaporanV2('penebangan_ekstra', asal, { header: headerTebang(isian, user), refs });
}

/** All that the dialog shows, changed or not. The sub-ULP and the executor stay as they are. */
export function perubahanTebang(isian: IsianTebang) {
  const titik = titikDariIsian(isian.latitude, isian.longitude);
  return { ...kolomBersama(isian), ...titik, keterangan: isian.catatan.trim() || null };
}
