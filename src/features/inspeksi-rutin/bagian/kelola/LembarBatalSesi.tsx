import { Centang } from '@/shared/ui/Centang';

import { batalSesi } from '../../kirim/kelola';
import { DaftarTemuanSesi, type BarisTemuanSesi } from '../hasil/DaftarTemuanSesi';
import { judulTanya, LembarKelola, type KelolaProps } from './LembarKelola';
import { useTiapBuka } from './use-tiap-buka';

interface LembarBatalSesiProps extends KelolaProps<void> {
  /** How many open findings the session has, with those that the server has yet to make. */
  jumlahTemuanOpen: number;
  /** The open findings that the phone knows. */
  temuan: readonly BarisTemuanSesi[];
}

const SESI_BATAL = 'Sesi batal tidak dihitung di rekap, target triwulan, maupun poin.';

/** Cancels a session that has results. It never waits for the server. */
export function LembarBatalSesi({ sesiId, kode, jumlahTemuanOpen, temuan, ...lembar }: LembarBatalSesiProps) {
  const [dicentang, setDicentang] = useTiapBuka(lembar.visible, true);
  const batalkanTemuan = jumlahTemuanOpen > 0 && dicentang;
  return (
    <LembarKelola
      {...lembar}
      judul={judulTanya('Batalkan sesi', kode)}
      keterangan={
        batalkanTemuan
          ? `${SESI_BATAL} Temuan Open dari sesi ini ikut dibatalkan; bisa dibuka lagi bila sesinya dipulihkan.`
          : `${SESI_BATAL} Temuan dari sesi ini tidak ikut terhapus — hapus lewat halaman Temuan bila memang salah catat.`
      }
      alasan={{ placeholder: 'Alasan (wajib) — mis. salah ULP, terpencet…', wajib: true }}
      tombol="Batalkan sesi"
      bahaya
      judulGagal="Gagal membatalkan"
      aksi={(alasan) => batalSesi(sesiId, alasan, { batalkanTemuan })}
    >
      {(sibuk) =>
        jumlahTemuanOpen > 0 && (
          <>
            <DaftarTemuanSesi temuan={temuan} jumlahTotal={jumlahTemuanOpen} onTutup={lembar.onClose} />
            <Centang
              aktif={dicentang}
              nada="bahaya"
              label={`Batalkan juga ${jumlahTemuanOpen} temuan Open dari sesi ini`}
              disabled={sibuk}
              onPress={() => setDicentang(!dicentang)}
            />
          </>
        )
      }
    </LembarKelola>
  );
}
