import type { Href } from 'expo-router';
import ClipboardPlus from 'lucide-react-native/icons/clipboard-plus';
import CloudUpload from 'lucide-react-native/icons/cloud-upload';
import Play from 'lucide-react-native/icons/play';
import Send from 'lucide-react-native/icons/send';
import { useState } from 'react';

import type { ButirBilah } from '@/components/detail/ActionBar';
import type { MenuProps } from '@/components/detail/MoreMenu';
import type { NoteModalProps } from '@/components/detail/NoteModal';
import { useAksi, type KeadaanAksi } from '@/components/detail/use-aksi';
import { alamatDaftar } from '@/components/laporan/alamat';
import { useAuth } from '@/shared/auth/store';
import { runLaporanStatus } from '@/shared/laporan/aksi';
import { deleteLaporan, hanyaDiHp } from '@/shared/laporan/hapus';
import type { OfflineFirst } from '@/shared/laporan/use-offline-first';
import { showDialog } from '@/shared/ui/dialog/dialog';
import { hapticSuccess } from '@/shared/ui/haptics';

import type { HakTemuan } from '../hak';
import type { TemuanRecord } from '../rekaman';
import { useMenuTemuan } from './use-menu-temuan';
import { ruteEksekusi } from './use-mulai-otomatis';

interface Pilihan {
  temuan: TemuanRecord;
  hak: HakTemuan;
  bacaan: Pick<OfflineFirst<TemuanRecord>, 'belumDiServer' | 'sudahTiada' | 'refresh'>;
  /** Where the user's report of it opens that still waits on this phone. */
  ruteMenunggu: Href | null;
  /** Opens a screen once, however often it is tapped, such as the form that answers the finding. */
  buka: (rute: Href) => void;
  onTerhapus: () => void;
}

interface AksiTemuan extends KeadaanAksi {
  bilah: readonly ButirBilah[];
  menu: MenuProps;
  bukaMenu: () => void;
  lembarAlasan: NoteModalProps;
  /** The sheet for a new work order is open. */
  membuatWo: boolean;
  tutupWo: () => void;
}

const BATAL = { label: 'Batal', kind: 'cancel' } as const;

/** The actions on a finding: their buttons and questions, the request, and what is said of its result. */
export function useAksiTemuan({ temuan, hak, bacaan, ruteMenunggu, buka, onTerhapus }: Pilihan): AksiTemuan {
  const { id, idLaporan } = temuan;
  const status = (temuan.status ?? '').toUpperCase();
  const { jalankanAman, kabarkanHasil, kabarkanTerhapus, ...penjaga } = useAksi(temuan, bacaan.sudahTiada);
  const [alasanTerbuka, setAlasanTerbuka] = useState(false);
  const [membuatWo, setMembuatWo] = useState(false);

  async function runStatus(targetStatus: 'OPEN' | 'CANCELLED', sukses: string, note?: string): Promise<void> {
    const { updatedAt: versi } = temuan;
    const pindah = { modul: 'temuan', laporanId: id, targetStatus, from: status, versi, note } as const;
    const hasil = await jalankanAman(() => runLaporanStatus(pindah));
    // A refusal often means that the finding has changed.
    void bacaan.refresh();
    if (!hasil) return;
    setAlasanTerbuka(false);
    hapticSuccess();
    kabarkanHasil(hasil, sukses);
  }

  function mulai(): void {
    const rute = ruteEksekusi(useAuth.getState().user?.role, temuan);
    if (rute) buka(rute);
    else showDialog('Belum ada form', 'Belum ada form laporan eksekusi untuk peran & kategori temuan ini.');
  }

  async function hapus(): Promise<void> {
    const hasil = await jalankanAman(() => deleteLaporan({ modul: 'temuan', laporanId: id, versi: temuan.updatedAt }));
    if (!hasil) return void bacaan.refresh();
    const pesan =
      hasil.scope === 'local'
        ? 'Draft dibatalkan. Temuan ini belum pernah terkirim ke server.'
        : 'Temuan telah dihapus.';
    kabarkanTerhapus({ judul: 'Berhasil', pesan, daftar: alamatDaftar('temuan') });
    onTerhapus();
  }

  async function handleDelete(): Promise<void> {
    const lokal = await hanyaDiHp({ modul: 'temuan', laporanId: id }).catch(() => false);
    const lanjut = { kind: 'destructive', onPress: () => void hapus() } as const;
    if (lokal) {
      const pesan =
        'Temuan ini belum pernah terkirim ke server. Draft beserta antrean fotonya akan dibuang dari perangkat.';
      return showDialog('Batalkan draft?', pesan, [BATAL, { label: 'Batalkan draft', ...lanjut }]);
    }
    const nama = idLaporan ? `Temuan ${idLaporan}` : 'Temuan';
    const pesan = `${nama} akan dihapus permanen (termasuk foto). Aksi tidak bisa di-undo.`;
    showDialog('Hapus laporan?', pesan, [BATAL, { label: 'Hapus', ...lanjut }]);
  }

  const handleCancel = () =>
    showDialog('Cancel temuan?', 'Temuan akan di-set CANCELLED.', [
      BATAL,
      {
        label: 'Ya, cancel',
        kind: 'destructive',
        onPress: () => void runStatus('CANCELLED', 'Temuan dibatalkan (CANCELLED).'),
      },
    ]);

  const { menu, bukaMenu } = useMenuTemuan({
    id,
    hak,
    belumDiServer: bacaan.belumDiServer,
    onBatalkan: handleCancel,
    onHapus: () => void handleDelete(),
  });
  const bilah: (ButirBilah | false)[] = [
    hak.buatWorkOrder && {
      label: 'Buat Work Order',
      Icon: ClipboardPlus,
      variant: 'primary',
      onPress: () => setMembuatWo(true),
    },
    hak.mulai && { label: 'Mulai Kerjakan', Icon: Play, variant: 'primary', onPress: mulai },
    ruteMenunggu !== null && {
      label: 'Laporan menunggu terkirim',
      Icon: CloudUpload,
      variant: 'secondary',
      onPress: () => buka(ruteMenunggu),
    },
    hak.bukaKembali && {
      label: 'Buka kembali',
      Icon: Send,
      variant: 'primary',
      onPress() {
        penjaga.tutupGalat();
        setAlasanTerbuka(true);
      },
    },
  ];
  return {
    ...penjaga,
    bilah: bilah.filter((satu) => satu !== false),
    menu,
    bukaMenu,
    lembarAlasan: {
      visible: alasanTerbuka,
      title: 'Alasan buka kembali',
      placeholder: 'Alasan buka kembali temuan (wajib untuk CLOSED)',
      required: status === 'CLOSED',
      ingatTeks: true,
      submitting: penjaga.sibuk,
      galat: penjaga.galat,
      onClose: () => setAlasanTerbuka(false),
      onSubmit: (note) => void runStatus('OPEN', 'Temuan dibuka kembali.', note),
    },
    membuatWo,
    tutupWo: () => setMembuatWo(false),
  };
}
