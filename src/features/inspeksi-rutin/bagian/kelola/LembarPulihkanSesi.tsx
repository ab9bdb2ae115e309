import { pulihkanSesi, type HasilKelola } from '../../kirim/kelola';
import { judulTanya, LembarKelola, type KelolaProps } from './LembarKelola';

/** Restores a cancelled session. */
export function LembarPulihkanSesi({ sesiId, kode, ...lembar }: KelolaProps<HasilKelola>) {
  return (
    <LembarKelola
      {...lembar}
      judul={judulTanya('Pulihkan sesi', kode)}
      keterangan="Sesi kembali ke status sebelum dibatalkan dan dihitung lagi di rekap, target, dan poin. Temuan yang ikut dibatalkan bersama sesi ini dibuka lagi."
      alasan={{ placeholder: 'Alasan (opsional)', wajib: false }}
      tombol="Pulihkan sesi"
      judulGagal="Gagal memulihkan"
      aksi={(alasan) => pulihkanSesi(sesiId, alasan)}
    />
  );
}
