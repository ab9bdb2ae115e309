import { useIsiTerakhir } from '@/shared/ui/sheet/use-isi-terakhir';

import { ubahStatusSesiLain, type HasilKelola } from '../../kirim/kelola';
import { judulTanya, LembarKelola, type KelolaProps } from './LembarKelola';

export type AksiSesiLain = 'lanjut' | 'selesai';

const TEKS: Readonly<Record<AksiSesiLain, { judul: string; arti: string; tombol: string; gagal: string }>> = {
  lanjut: {
    judul: 'Buka lagi sesi',
    arti: 'statusnya kembali Aktif supaya petugasnya bisa melanjutkan patroli. Sesi ini tidak menjadi sesi aktif di HP Anda.',
    tombol: 'Buka lagi sesi',
    gagal: 'Gagal membuka lagi sesi',
  },
  selesai: {
    judul: 'Selesaikan sesi',
    arti: 'sesi ditutup atas nama petugasnya; hasil yang sudah tercatat tetap.',
    tombol: 'Selesaikan sesi',
    gagal: 'Gagal menyelesaikan sesi',
  },
};

const SENDIRI =
  'Sesi ini ditutup supaya patroli yang berjalan di HP ini bisa masuk ke server. Hasil yang sudah tercatat tetap.';

interface LembarStatusSesiLainProps extends Omit<KelolaProps<HasilKelola>, 'visible'> {
  /** The name of the officer whose session it is. */
  pemilik: string | null;
  /** It is the user's own, and keeps another one from the server. */
  milikSendiri: boolean;
  perluAlasan: boolean;
  /** Without one the sheet is closed. */
  aksi: AksiSesiLain | null;
}

/** Ends or reopens a session that doesn't run on this phone, mostly in the place of its officer. */
export function LembarStatusSesiLain(props: LembarStatusSesiLainProps) {
  const { sesiId, kode, pemilik, milikSendiri, perluAlasan, aksi, ...lembar } = props;
  const dipilih = useIsiTerakhir(aksi) ?? 'lanjut';
  const teks = TEKS[dipilih];
  const arti = milikSendiri ? SENDIRI : `Sesi milik ${pemilik || 'petugas lain'} — ${teks.arti}`;
  return (
    <LembarKelola
      {...lembar}
      visible={aksi !== null}
      judul={judulTanya(teks.judul, kode)}
      keterangan={perluAlasan ? `${arti} Alasan tercatat di riwayat sesi.` : arti}
      alasan={perluAlasan ? { placeholder: 'Alasan (wajib)', wajib: true } : undefined}
      tombol={teks.tombol}
      judulGagal={teks.gagal}
      aksi={(alasan) => ubahStatusSesiLain({ sesiId, aksi: dipilih, alasan, perluAlasan })}
    />
  );
}
