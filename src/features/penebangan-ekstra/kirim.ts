import { angkaKoordinat } from '@/components/form/titik/aturan';
import { eksekutorUntukKirim } from '@/components/laporan/form/eksekutor';
import { titikUntukEdit } from '@/components/laporan/form/isian-vegetasi';
import type { KolomLaporan } from '@/shared/laporan/kolom';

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
    keterangan: isian.catatan || null,
    ...eksekutorUntukKirim(user?.role, isian),
  } satisfies KolomLaporan<'penebangan_ekstra'>;
}

/** All that the dialog shows, changed or not. The sub-ULP and the executor stay as they are. */
export function perubahanTebang(isian: IsianTebang) {
  return { ...kolomBersama(isian), ...titikUntukEdit(isian), keterangan: isian.catatan.trim() || null };
}
