import { router, type Href } from 'expo-router';
import Ban from 'lucide-react-native/icons/ban';
import CircleCheck from 'lucide-react-native/icons/circle-check';
import Download from 'lucide-react-native/icons/download';
import Pencil from 'lucide-react-native/icons/pencil';
import Trash2 from 'lucide-react-native/icons/trash-2';
import { useState } from 'react';

import type { MenuProps, MoreMenuItem } from '@/components/detail/MoreMenu';
import { pesanTindakan } from '@/shared/auth/tanya-password';
import { useDownloadOffline, useIsOfflineDownloaded } from '@/shared/offline/hooks';
import { showDialog } from '@/shared/ui/dialog/dialog';
import { setelahSheetTertutup } from '@/shared/ui/sheet/antrean-sheet';

import type { HakTemuan } from '../hak';
import { bisaUbahSemua } from '../outbox';

type IsiButir = Omit<MoreMenuItem, 'onPress'>;

interface Pilihan {
  id: string;
  hak: HakTemuan;
  belumDiServer: boolean;
  onBatalkan: () => void;
  onHapus: () => void;
}

/** A finding's "more" menu. */
export function useMenuTemuan({ id, hak, belumDiServer, onBatalkan, onHapus }: Pilihan) {
  const [terbuka, setTerbuka] = useState(false);
  const [ubahSemua, setUbahSemua] = useState(false);
  const tersimpan = useIsOfflineDownloaded('temuan', id);
  const unduhan = useDownloadOffline();

  async function bukaMenu(): Promise<void> {
    setUbahSemua(belumDiServer && (await bisaUbahSemua(id).catch(() => false)));
    setTerbuka(true);
  }

  function ubah(): void {
    const alamat = `/temuan/create?editId=${encodeURIComponent(id)}${ubahSemua ? '&pending=1' : ''}` as Href;
    setelahSheetTertutup(() => router.push(alamat));
  }

  function simpanOffline(): void {
    unduhan
      .mutate('temuan', id, { includeFoto: true })
      .catch((failure: unknown) => showDialog('Download gagal', pesanTindakan(failure)));
  }

  function butir(isi: IsiButir, lakukan: () => void): MoreMenuItem {
    return {
      ...isi,
      onPress() {
        // The entries can still be hit while the sheet slides out.
        if (!terbuka) return;
        setTerbuka(false);
        lakukan();
      },
    };
  }
  const semua = [
    hak.edit && butir(butirEdit(ubahSemua), ubah),
    butir(butirOffline({ tersimpan, mengunduh: unduhan.isPending }), simpanOffline),
    hak.batalkan && butir(BUTIR_BATALKAN, onBatalkan),
    hak.hapus && butir(butirHapus(belumDiServer), onHapus),
  ];
  const menu: MenuProps = {
    visible: terbuka,
    butir: semua.filter((satu) => satu !== false),
    onClose: () => setTerbuka(false),
  };
  return { menu, bukaMenu: () => void bukaMenu() };
}

const BUTIR_BATALKAN: IsiButir = {
  Icon: Ban,
  nada: 'pending',
  label: 'Cancel Temuan',
  keterangan: 'Set status ke CANCELLED',
};

const butirEdit = (ubahSemua: boolean): IsiButir => ({
  Icon: Pencil,
  label: 'Edit Temuan',
  keterangan: ubahSemua ? 'Belum tersinkron — bisa ubah semua isian & foto' : 'Ubah data temuan',
});

function butirOffline({ tersimpan, mengunduh }: { tersimpan: boolean; mengunduh: boolean }): IsiButir {
  if (tersimpan) {
    const keterangan = 'Foto & data siap dilihat tanpa sinyal';
    return { Icon: CircleCheck, nada: 'ok', label: 'Sudah tersimpan offline', keterangan, disabled: true };
  }
  if (mengunduh) {
    const keterangan = 'Menyimpan data & foto ke perangkat';
    return { Icon: Download, label: 'Mengunduh…', keterangan, disabled: true, sibuk: true };
  }
  return { Icon: Download, label: 'Simpan Offline', keterangan: 'Data & foto bisa dibuka tanpa sinyal' };
}

const butirHapus = (belumDiServer: boolean): IsiButir => ({
  Icon: Trash2,
  nada: 'bahaya',
  label: belumDiServer ? 'Batalkan Draft' : 'Hapus Temuan',
  keterangan: belumDiServer ? 'Belum terkirim — cukup dibuang dari perangkat' : 'Hapus permanen (termasuk foto)',
});
