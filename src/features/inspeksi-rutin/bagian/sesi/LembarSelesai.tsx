import type { ringkasSesi } from '../../aturan/cakupan';
import { selesaiSesi } from '../../kirim/sesi';
import { PenghitungSesi } from '../hasil/PenghitungSesi';
import { LembarKelola } from '../kelola/LembarKelola';

interface LembarSelesaiProps {
  sesiId: string;
  ringkas: ReturnType<typeof ringkasSesi>;
  visible: boolean;
  onClose: () => void;
  /** The way out for a session that shouldn't count. */
  labelBatalkan: string;
  onBatalkan: () => void;
}

/** Ends the running session. It needs no signal, and asks for no result. */
export function LembarSelesai({ sesiId, ringkas, labelBatalkan, onBatalkan, ...lembar }: LembarSelesaiProps) {
  return (
    <LembarKelola
      {...lembar}
      judul="Selesaikan sesi?"
      keterangan={
        ringkas.hasil === 0
          ? 'Sesi ini belum punya hasil. Sesi tetap tercatat, tapi tidak ada segmen yang terhitung disusuri.'
          : `${ringkas.hasil} hasil akan dikirim bersama sesi ini. Setelah selesai, hasil tidak bisa ditambah lagi.`
      }
      alasan={{ placeholder: 'Catatan sesi (opsional)', wajib: false }}
      tombol="Selesai sesi"
      judulGagal="Gagal"
      aksi={(catatan) => selesaiSesi(sesiId, catatan)}
      tautan={{ label: labelBatalkan, onPress: onBatalkan }}
    >
      <PenghitungSesi ringkas={ringkas} />
    </LembarKelola>
  );
}
