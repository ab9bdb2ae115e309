import { sudahAdaLaporanWo } from './aturan';
import type { LaporanMenunggu } from './data/laporan-menunggu';
import { isWoTemuan } from './jenis';
import type { WorkOrder } from './rekaman';

/** What stands where a work order's reports are listed, when none is known by its number. */
export function teksTanpaLaporan(wo: WorkOrder, menunggu: LaporanMenunggu): string {
  if (menunggu === 'menunggu') return 'Laporan Anda tersimpan di HP ini dan menunggu terkirim.';
  if (menunggu === 'gagal') return 'Laporan Anda gagal terkirim. Isinya masih tersimpan di HP ini.';
  // Such a report answers the finding, and the server no longer counts it for the work order.
  if (wo.status === 'CANCELLED' && isWoTemuan(wo.modul)) {
    return 'Work Order ini sudah dibatalkan. Laporan yang telanjur dibuat ada di halaman temuannya.';
  }
  return menunggu === 'diterima' || sudahAdaLaporanWo(wo)
    ? 'Laporan sudah masuk. Rinciannya tampil setelah data diperbarui.'
    : 'Belum ada laporan untuk Work Order ini.';
}
