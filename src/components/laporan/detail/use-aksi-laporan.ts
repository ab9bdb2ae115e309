import { useState } from 'react';

import type { NoteModalProps } from '@/components/detail/NoteModal';
import { useAksi, type KeadaanAksi } from '@/components/detail/use-aksi';
import type { EditMode } from '@/shared/form/opening';
import { runLaporanAction } from '@/shared/laporan/aksi';
import { teksTarikKembali, type LaporanAction } from '@/shared/laporan/alur';
import { deleteLaporan, hanyaDiHp } from '@/shared/laporan/hapus';
import { statusLaporan, type Laporan } from '@/shared/laporan/rekaman';
import type { Aksi } from '@/shared/laporan/tawaran';
import { showDialog } from '@/shared/ui/dialog/dialog';
import { hapticSuccess } from '@/shared/ui/haptics';
import { setelahSheetTertutup } from '@/shared/ui/sheet/antrean-sheet';
import { useDebouncedValue } from '@/shared/util/use-debounced-value';

import { alamatDaftar } from '../alamat';
import { bukaSebagaiDraf } from './buka-draf';
import type { Ragam } from './ragam';
import type { Detail } from './use-detail-laporan';

const BATAL = { label: 'Batal', kind: 'cancel' } as const;

/** For so long after a report was closed, a tap may have been meant for the button that "Buka Ulang" has taken the place of. */
const SALAH_KETUK_MS = 700;

export const SUDAH_DIHAPUS = {
  server: 'Laporan telah dihapus.',
  local: 'Draft dibatalkan. Laporan ini belum pernah terkirim ke server.',
};

interface Pilihan {
  detail: Detail;
  laporan: Laporan;
  ragam: Ragam;
  onEdit: (mode: EditMode) => void;
  onTerhapus: (scope: keyof typeof SUDAH_DIHAPUS) => void;
}

interface AksiLaporan extends KeadaanAksi {
  /** What a button of the bar or an entry of the menu does: it asks, runs the action, and tells how it ended. */
  mulai: (aksi: Aksi) => void;
  lembarAlasan: NoteModalProps;
  /** The sheet's key. Whoever approves a report has given up his reason against it, which is none to reopen it. */
  kunciAlasan: number;
}

/** Handles the actions on a report: their questions, the reason sheet, the request and its result. */
export function useAksiLaporan({ detail, laporan, ragam, onEdit, onTerhapus }: Pilihan): AksiLaporan {
  const { jalankanAman, kabarkanHasil, kabarkanTerhapus, ...penjaga } = useAksi(laporan, detail.sudahTiada);
  const sasaran = { modul: detail.modul, laporanId: laporan.id };
  const dilihat = { from: statusLaporan(laporan), versi: laporan.updatedAt };
  const statusTadi = useDebouncedValue(dilihat.from, SALAH_KETUK_MS);
  // The action is kept after closing, so that the title doesn't change while the sheet slides out. What was seen is the report
  // that was to be decided on: once a colleague has approved it, a rejection would be sent as its reopening.
  const [alasan, setAlasan] = useState({ aksi: 'reject' as keyof Ragam['alasan'], dilihat, terbuka: false });
  const tutupAlasan = () => setAlasan((lama) => ({ ...lama, terbuka: false }));
  const [kunciAlasan, setKunciAlasan] = useState(0);
  const nomor = laporan.idLaporan || null;

  async function runStatus(
    action: LaporanAction,
    sukses: string,
    lain: { note?: string } & Partial<typeof dilihat> = {},
  ) {
    const hasil = await jalankanAman(() => runLaporanAction({ ...sasaran, action, ...dilihat, ...lain }));
    // A refusal often means that the report has changed. After a success it is read again by itself.
    if (!hasil) return void detail.refresh();
    hapticSuccess();
    tutupAlasan();
    if (action === 'approve') setKunciAlasan((lama) => lama + 1);
    kabarkanHasil(hasil, sukses);
  }

  function konfirmasi(action: LaporanAction, { judul, pesan, sukses }: Record<'judul' | 'pesan' | 'sukses', string>) {
    showDialog(judul, pesan, [BATAL, { label: 'Lanjut', onPress: () => void runStatus(action, sukses) }]);
  }

  async function hapus(): Promise<void> {
    const hasil = await jalankanAman(() => deleteLaporan({ ...sasaran, versi: dilihat.versi }));
    if (!hasil) return void detail.refresh();
    const { judulSukses: judul } = ragam.hapus[hasil.scope];
    kabarkanTerhapus({ judul, pesan: SUDAH_DIHAPUS[hasil.scope], daftar: alamatDaftar(detail.modul) });
    onTerhapus(hasil.scope);
  }

  async function handleDelete(): Promise<void> {
    // The status can't tell this: a withdrawn report is a draft too, but it is deleted on the server for good.
    const lokal = await hanyaDiHp(sasaran).catch(() => false);
    const { judul, pesan } = ragam.hapus[lokal ? 'local' : 'server'];
    showDialog(judul, pesan(nomor), [BATAL, { label: 'Hapus', kind: 'destructive', onPress: () => void hapus() }]);
  }

  function mulai(aksi: Aksi): void {
    switch (aksi) {
      case 'approve':
      case 'submit_new':
      case 'submit_revision':
        return konfirmasi(aksi, { ...ragam.konfirmasi[aksi], pesan: ragam.konfirmasi[aksi].pesan(nomor) });
      case 'withdraw':
        return konfirmasi(aksi, teksTarikKembali(dilihat.from));
      case 'reject':
      case 'reopen':
        if (aksi === 'reopen' && statusTadi !== dilihat.from) return;
        penjaga.tutupGalat();
        return setAlasan({ aksi, dilihat, terbuka: true });
      case 'hapus':
        return void handleDelete();
      case 'edit-draf':
        return void bukaSebagaiDraf(sasaran, 'replace');
      case 'edit':
      case 'edit-kirim':
      case 'edit-submit':
        penjaga.tutupGalat();
        return setelahSheetTertutup(() => onEdit(aksi));
      default:
        return aksi satisfies never;
    }
  }

  const { judul, placeholder, sukses } = ragam.alasan[alasan.aksi];
  const lembarAlasan: NoteModalProps = {
    visible: alasan.terbuka,
    title: judul,
    placeholder,
    required: true,
    ingatTeks: 'sampai-batal',
    submitting: penjaga.sibuk,
    galat: penjaga.galat,
    tombolDiKaki: ragam.tombolAlasan,
    onClose: tutupAlasan,
    onSubmit: (note) => void runStatus(alasan.aksi, sukses, { note, ...alasan.dilihat }),
  };
  return { ...penjaga, mulai, lembarAlasan, kunciAlasan };
}
