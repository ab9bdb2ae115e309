import { EditTertutup, useMuatEdit, type Terbaca } from '@/components/form/layar/use-muat-edit';
import { useAuth } from '@/shared/auth/store';
import type { Form } from '@/shared/form/form';
import { hitungFotoMasihDikirim } from '@/shared/foto-queue/queue/hitung';
import type { HasilBaca } from '@/shared/laporan/baca-rekaman';
import { todayWita } from '@/shared/util/wita';

import { BACAAN_INSPEKSI_GARDU } from '../api';
import { hakKelolaLaporan } from '../aturan/laporan';
import { bacaDetailLaporan, RESOURCE_LAPORAN_GARDU, type DetailLaporanGardu } from '../rekaman';
import { isianKoreksi, type IsianInspeksi, type KoreksiKurang } from './isian';

export const FOTO_MASIH_DIKIRIM =
  'Foto laporan ini masih dikirim — Koreksi menunggu sampai foto terunggah (cek Status Sinkronisasi bila tertahan).';

/** The form of a correction, or why there is none now. */
export async function isianDari(
  rekaman: DetailLaporanGardu,
  { belumDiServer, adaYangMenunggu }: HasilBaca<DetailLaporanGardu>,
): Promise<Terbaca<IsianInspeksi, KoreksiKurang>> {
  // An offline copy holds the server's answer as it was stored.
  const detail = bacaDetailLaporan(rekaman);
  if (!detail) return 'gagal';
  if (belumDiServer) return new EditTertutup('Laporan ini belum sampai server — koreksi sesudah terkirim.');
  // A correction sends all components, so it must not begin from how they were before the one that waits.
  if (adaYangMenunggu) return new EditTertutup('Perubahan menunggu terkirim.');

  const { id, role } = useAuth.getState().user ?? {};
  const { laporan, temuan } = detail;
  if (!hakKelolaLaporan(laporan, temuan, { id, role }, todayWita()).koreksi) {
    return new EditTertutup('Anda tidak bisa mengoreksi laporan ini (bukan pembuatnya / laporan sudah dibatalkan).');
  }
  // The record lacks the photos that are still on their way.
  if ((await hitungFotoMasihDikirim(RESOURCE_LAPORAN_GARDU, laporan.id, id)) > 0) {
    return new EditTertutup(FOTO_MASIH_DIKIRIM);
  }
  return isianKoreksi(detail, { id, role });
}

/** Fills the form of a correction, once, from the freshest record. */
export const useMuatKoreksi = (form: Form<IsianInspeksi>) => useMuatEdit(form, BACAAN_INSPEKSI_GARDU, isianDari);
