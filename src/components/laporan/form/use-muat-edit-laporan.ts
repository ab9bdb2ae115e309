import { EditTertutup, useMuatEdit, type MuatEdit, type Terbaca } from '@/components/form/layar/use-muat-edit';
import { tawaranTerbaca, type RekamanLaporan } from '@/components/laporan/detail/use-detail-laporan';
import { JUDUL_TERKUNCI, mengapaTerkunci } from '@/components/laporan/terkunci';
import { useAuth } from '@/shared/auth/store';
import type { Form } from '@/shared/form/form';
import type { BacaanSatu } from '@/shared/laporan/bacaan';
import { bungkus, type Laporan } from '@/shared/laporan/rekaman';
import type { ModulKerja } from '@/shared/schemas/modul';

const SUDAH_TIADA = new EditTertutup(
  'Sudah dihapus, atau di luar wilayah Anda. Yang ada hanya salinan di HP ini.',
  'Laporan tidak ada lagi di server',
);

const laporanDari = (rekaman: Laporan | RekamanLaporan) => bungkus(rekaman).laporan;

/**
 * `useMuatEdit` for a report. The form stays closed unless the report's own screen offers this edit to the user, because
 * a link can lead anybody here.
 */
export function useMuatEditLaporan<Isian, Rekaman extends Laporan | RekamanLaporan, Kurang extends keyof Isian = never>(
  form: Form<Isian>,
  bacaan: BacaanSatu<Rekaman, ModulKerja>,
  dariRekaman: (rekaman: Rekaman) => Terbaca<NoInfer<Isian>, Kurang> | Promise<Terbaca<NoInfer<Isian>, Kurang>>,
): MuatEdit<Rekaman, Isian> & { laporan?: Laporan } {
  const muat = useMuatEdit(form, bacaan, (rekaman, hasil) => {
    if (hasil.sudahTiada) return SUDAH_TIADA;
    const { user } = useAuth.getState();
    const { bilah, menu } = tawaranTerbaca(hasil, { modul: bacaan.modul, user });
    const ditawarkan: readonly string[] = [...bilah, ...menu];
    const { opening } = form;
    if (opening.kind === 'edit' && !ditawarkan.includes(opening.mode)) {
      const alasan = mengapaTerkunci(laporanDari(rekaman), user?.id);
      return new EditTertutup(
        `${alasan} Buka halaman detailnya untuk melihat apa yang bisa dilakukan.`,
        JUDUL_TERKUNCI,
      );
    }
    return dariRekaman(rekaman);
  });
  return { ...muat, laporan: muat.asli && laporanDari(muat.asli) };
}
