import type { Kolase } from '@/components/form/foto/use-collage-builder';
import type { Ubahan } from '@/components/form/layar/use-simpan-edit';
import { angkaKoordinat } from '@/components/form/titik/aturan';
import { titikDariIsian } from '@/components/lokasi/isian-koordinat';
import type { Asal } from '@/shared/form/asal';
import { createSingleParentLaporanV2 } from '@/shared/laporan/buat';
import { siapkanFotoSlot } from '@/shared/laporan/foto-form';
import type { KolomLaporan } from '@/shared/laporan/kolom';

import { TEMPAT_FOTO, type IsianEksekusi } from './form/isian';
import type { VarianEksekusi } from './varian';

type EksekusiHeader = KolomLaporan<VarianEksekusi['modul']>;

/** What a new report and an edit send alike. */
function kolomBersama(isian: IsianEksekusi) {
  const { tanggal, statusPadam, up3, ulp, zona, segmen, eksekusi, jumlah } = isian;
  const penyulang = isian.penyulang || null;
  return { tanggal, statusPadam, up3, ulp, penyulang, zona, segmen, eksekusi, jumlah, kondisiPekerjaan: isian.kondisi };
}

function headerEksekusi({ denganSubUlp, lacakKoordinat }: VarianEksekusi, isian: IsianEksekusi) {
  return {
    ...kolomBersama(isian),
    ...(denganSubUlp && { subUlp: isian.subUlp.trim() || null }),
    latitude: angkaKoordinat(isian.latitude),
    longitude: angkaKoordinat(isian.longitude),
    ...(lacakKoordinat && { koordinatSource: isian.koordinatSource }),
    jenisPohon: isian.jenisPohon,
    catatan: isian.catatan.trim() || null,
    ...(isian.temuanId && { temuanId: isian.temuanId }),
  } satisfies EksekusiHeader;
}

/**
 * All that the dialog shows, changed or not. A report that never had a point may stay without. The finding, the sub-ULP and
 * the source of the point stay as they are.
 */
function perubahanEksekusi(isian: IsianEksekusi) {
  return {
    ...kolomBersama(isian),
    ...titikDariIsian(isian.latitude, isian.longitude),
    jenisPohon: isian.jenisPohon.trim(),
    catatan: isian.catatan.trim() || null,
  } satisfies EksekusiHeader;
}

interface Kiriman {
  isian: IsianEksekusi;
  asal: Asal;
  kolase: Pick<Kolase, 'untukKirim'>;
}

/** Queues a new report with its photos and its submission. Returns its id. */
export async function kirimEksekusi(varian: VarianEksekusi, { isian, asal, kolase }: Kiriman): Promise<string> {
  const gabungan = await kolase.untukKirim(() => asal.progress('Membuat collage...'));
  asal.progress('Menyimpan draft...');
  const refs = await siapkanFotoSlot(isian, TEMPAT_FOTO, gabungan);
  return createSingleParentLaporanV2(varian.modul, asal, { header: headerEksekusi(varian, isian), refs });
}

/** What an edit sends: the fields, the photos that were replaced, and then a new collage. */
export async function susunEditEksekusi({ isian, asal, kolase }: Kiriman): Promise<Ubahan<VarianEksekusi['modul']>> {
  const gabungan = await kolase.untukKirim(() => asal.progress('Membuat collage…'));
  asal.progress('Memproses…');
  return { changes: perubahanEksekusi(isian), refs: await siapkanFotoSlot(isian, TEMPAT_FOTO, gabungan) };
}
