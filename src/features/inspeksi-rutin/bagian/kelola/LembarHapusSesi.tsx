import { hapusSesi, type HasilKelola } from '../../kirim/kelola';
import { judulTanya, LembarKelola, type KelolaProps } from './LembarKelola';

interface LembarHapusSesiProps extends KelolaProps<HasilKelola> {
  /** The session is another officer's, whose phone may hold results that the server has yet to get. */
  petugasLain?: boolean;
}

const KOSONG = 'Sesi ini belum punya hasil. Sesi dihapus permanen dan tidak bisa dikembalikan.';

/** Deletes a session without results. */
export function LembarHapusSesi({ sesiId, kode, petugasLain = false, ...lembar }: LembarHapusSesiProps) {
  return (
    <LembarKelola
      {...lembar}
      judul={judulTanya('Hapus sesi', kode)}
      keterangan={petugasLain ? `${KOSONG} Hasil yang belum terkirim masih ada di HP petugasnya.` : KOSONG}
      tombol="Hapus sesi"
      bahaya
      judulGagal="Gagal menghapus"
      aksi={() => hapusSesi(sesiId)}
    />
  );
}
