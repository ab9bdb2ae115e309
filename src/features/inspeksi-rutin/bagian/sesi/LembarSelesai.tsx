import ChevronRight from 'lucide-react-native/icons/chevron-right';

import { KotakPesan } from '@/shared/ui/KotakPesan';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';

import type { ringkasSesi } from '../../aturan/cakupan';
import { useHasilTertinggal } from '../../form/use-tertinggal';
import { akhiriSesi } from '../../kirim/sesi';
import { PenghitungSesi } from '../hasil/PenghitungSesi';
import { LembarKelola } from '../kelola/LembarKelola';

interface LembarSelesaiProps {
  sesiId: string;
  ringkas: ReturnType<typeof ringkasSesi>;
  /** The session's note as it is now. The finish replaces it. */
  catatan: string | null;
  visible: boolean;
  onClose: () => void;
  /** The way out for a session that shouldn't count. */
  labelBatalkan: string;
  onBatalkan: () => void;
  /** Opens the form, which still has the result that was never saved. */
  onTertinggal: () => void;
}

/** Ends the running session. It needs no signal, and asks for no result. */
export function LembarSelesai(props: LembarSelesaiProps) {
  const { sesiId, ringkas, catatan, labelBatalkan, onBatalkan, onTertinggal, ...lembar } = props;
  const tertinggal = useHasilTertinggal(sesiId, lembar.visible);
  const { pendingTeks } = useWarna();
  return (
    <LembarKelola
      {...lembar}
      judul="Selesaikan sesi?"
      keterangan={
        ringkas.hasil === 0
          ? 'Sesi ini belum punya hasil. Sesi tetap tercatat, tapi tidak ada segmen yang terhitung disusuri.'
          : `${ringkas.hasil} hasil akan dikirim bersama sesi ini. Setelah selesai, hasil tidak bisa ditambah lagi.`
      }
      alasan={{ placeholder: 'Catatan sesi (opsional)', wajib: false, awal: catatan ?? '' }}
      tombol="Selesai sesi"
      judulGagal="Gagal"
      aksi={(isi) => akhiriSesi(sesiId, { catatan: isi, semula: catatan })}
      tautan={{ label: labelBatalkan, onPress: onBatalkan }}
    >
      {tertinggal && (
        <Sentuh onPress={onTertinggal}>
          <KotakPesan
            nada="pending"
            pesan="Isian hasil terakhir belum tersimpan, dan tidak ikut terkirim. Ketuk untuk melanjutkannya."
            ujung={<ChevronRight size={16} color={pendingTeks} />}
          />
        </Sentuh>
      )}
      <PenghitungSesi ringkas={ringkas} />
    </LembarKelola>
  );
}
