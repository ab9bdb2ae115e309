import { sudahAdaLaporanWo } from './aturan';
import type { LaporanMenunggu } from './data/laporan-menunggu';
import { isWoTemuan } from './jenis';
import type { WorkOrder } from './rekaman';
import { sudahDilaporkan } from './status';

/** What stands where a work order's reports are listed, when none is known by its number. */
export function teksTanpaLaporan(wo: WorkOrder, menunggu: LaporanMenunggu): string {
  if (menunggu === 'menunggu') return 'Laporan Anda tersimpan di HP ini dan menunggu terkirim.';
  if (menunggu === 'gagal') return 'Laporan Anda gagal terkirim. Isinya masih tersimpan di HP ini.';
  // Such a report answers the finding, and the server no longer counts it for the work order.
  if (wo.status === 'CANCELLED' && isWoTemuan(wo.modul)) {
    return 'Work Order ini sudah dibatalkan. Laporan yang telanjur dibuat ada di halaman temuannya.';
  }
  if (menunggu === 'diterima' || sudahAdaLaporanWo(wo)) {
    return 'Laporan sudah masuk. Rinciannya tampil setelah data diperbarui.';
  }
  // Another crew has mended the finding with its own kind of report, which the server doesn't list here.
  return isWoTemuan(wo.modul) && sudahDilaporkan(wo.status)
    ? 'Sudah dilaporkan. Laporannya ada di halaman temuannya.'
    : 'Belum ada laporan untuk Work Order ini.';
}
