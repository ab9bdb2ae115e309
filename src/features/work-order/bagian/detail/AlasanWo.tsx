import { useState } from 'react';

import { NoteModal } from '@/components/detail/NoteModal';
import { pesanTindakan } from '@/shared/auth/tanya-password';
import { showDialog } from '@/shared/ui/dialog/dialog';
import { goBack } from '@/shared/ui/header/go-back';
import { useSatuPerSatu } from '@/shared/util/use-satu-per-satu';

import { PANJANG_ALASAN, useBatalWorkOrder, useTolakWorkOrder } from '../../akhiri';
import type { DetailWorkOrder } from '../../rekaman';

/** Its receiver refuses a work order; who gives them out cancels it. */
export type ModeAlasan = 'tolak' | 'batal';

const TEKS = {
  tolak: {
    judul: 'Tolak Work Order',
    tombol: 'Tolak WO',
    petunjuk: 'TL membaca alasan ini lalu menugaskan ulang.',
    contoh: 'Mis. regu sedang di luar wilayah',
    wajib: 'Tulis alasan penolakan untuk TL.',
    berhasil: ['Work Order ditolak', 'TL akan menerima alasan Anda.'],
    gagal: 'Gagal menolak',
  },
  batal: {
    judul: 'Batalkan Work Order',
    tombol: 'Batalkan WO',
    petunjuk:
      'Penerima diberi tahu beserta alasannya. WO dari temuan mengembalikan temuannya ke Open sehingga bisa ditugaskan lagi.',
    contoh: 'Mis. salah tim, sudah ditangani ULP lain',
    wajib: 'Tulis alasan pembatalan.',
    berhasil: ['Work Order dibatalkan', 'Work Order tidak lagi tampil di daftar kerja petugas.'],
    gagal: 'Gagal membatalkan',
  },
} as const;

interface AlasanWoProps {
  wo: DetailWorkOrder;
  /** Null closes the sheet. */
  mode: ModeAlasan | null;
  onTutup: () => void;
  onSelesai: () => Promise<void>;
}

/** Asks for the reason, and refuses or cancels the work order with it. */
export function AlasanWo({ wo, mode, onTutup, onSelesai }: AlasanWoProps) {
  const tolak = useTolakWorkOrder();
  const batal = useBatalWorkOrder();
  // The words stay while the sheet slides away.
  const [terakhir, setTerakhir] = useState<ModeAlasan>('tolak');
  if (mode && mode !== terakhir) setTerakhir(mode);
  const teks = TEKS[mode ?? terakhir];

  const { sibuk, mulai } = useSatuPerSatu(async (alasan: string) => {
    if (!mode) return;
    if (alasan.length < PANJANG_ALASAN) {
      const pendek = alasan && ` Minimal ${PANJANG_ALASAN} huruf.`;
      return showDialog('Alasan wajib', teks.wajib + pendek);
    }
    try {
      await (mode === 'tolak' ? tolak : batal).mutateAsync({ id: wo.id, alasan });
    } catch (galat) {
      // Somebody else may have been faster, or only the answer was lost.
      void onSelesai();
      return showDialog(teks.gagal, pesanTindakan(galat));
    }
    onTutup();
    void onSelesai();
    const [judul, pesan] = teks.berhasil;
    showDialog(judul, pesan, [{ label: 'OK', onPress: () => goBack('/work-order') }]);
  });

  return (
    <NoteModal
      visible={mode !== null}
      title={teks.judul}
      petunjuk={teks.petunjuk}
      placeholder={teks.contoh}
      required={false}
      ingatTeks
      submitting={sibuk}
      tombolDiKaki={teks.tombol}
      labelBatal="Kembali"
      onClose={() => {
        if (!sibuk) onTutup();
      }}
      onSubmit={(alasan) => void mulai(alasan)}
    />
  );
}
