import { hapusSesi, type HasilKelola } from '../../kirim/kelola';
import { judulTanya, LembarKelola, type KelolaProps } from './LembarKelola';

/** Deletes a session without results. */
export function LembarHapusSesi({ sesiId, kode, ...lembar }: KelolaProps<HasilKelola>) {
  return (
    <LembarKelola
      {...lembar}
      judul={judulTanya('Hapus sesi', kode)}
      keterangan="Sesi ini belum punya hasil. Sesi dihapus permanen dan tidak bisa dikembalikan."
      tombol="Hapus sesi"
      bahaya
      judulGagal="Gagal menghapus"
      aksi={() => hapusSesi(sesiId)}
    />
  );
}
