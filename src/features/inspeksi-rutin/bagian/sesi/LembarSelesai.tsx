import { kabarkanBulanLain } from '@/components/daftar/bulan-lain';

import type { ringkasSesi } from '../../aturan/cakupan';
import { tinggalkanHasil, useHasilTertinggal } from '../../form/use-tertinggal';
import { akhiriSesi } from '../../kirim/sesi';
import { IsianTertinggal } from '../hasil/IsianTertinggal';
import { PenghitungSesi } from '../hasil/PenghitungSesi';
import { LembarKelola } from '../kelola/LembarKelola';

interface LembarSelesaiProps {
  sesiId: string;
  /** The day for which the session counts. */
  tanggal: string;
  ringkas: ReturnType<typeof ringkasSesi>;
  /** The session's note as it is now. The finish replaces it. */
  catatan: string | null;
  visible: boolean;
  onClose: () => void;
  /** The way out for a session that shouldn't count. */
  labelBatalkan: string;
  onBatalkan: () => void;
  /** Opens the form for a new result. */
  onTambah: () => void;
}

/** Ends the running session. It needs no signal, and asks for no result. */
export function LembarSelesai(props: LembarSelesaiProps) {
  const { sesiId, tanggal, ringkas, catatan, labelBatalkan, onBatalkan, onTambah, ...lembar } = props;
  const milik = { jenis: 'baru', sesiId } as const;
  // Whether `IsianTertinggal` below tells of a result. One that its officer hasn't heard of stays for the next session.
  const diberiTahu = useHasilTertinggal(milik, lembar.visible);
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
      onSelesai={() => {
        if (diberiTahu) void tinggalkanHasil(milik).catch(() => {});
        kabarkanBulanLain('Sesi selesai', 'Patroli', tanggal);
      }}
      tautan={{ label: labelBatalkan, onPress: onBatalkan }}
    >
      <IsianTertinggal {...milik} {...lembar} onBuka={onTambah} />
      <PenghitungSesi ringkas={ringkas} />
    </LembarKelola>
  );
}
