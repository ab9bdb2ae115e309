import CloudDownload from 'lucide-react-native/icons/cloud-download';
import { useState } from 'react';
import { StyleSheet } from 'react-native';

import { usePowerSyncStatus } from '@/shared/replica/status';
import { useWarna } from '@/shared/ui/tema';
import { useSetelahSelama } from '@/shared/util/use-setelah-selama';

import { WARNA_PIL } from '../../warna';
import { IsiPil, Pil } from './Pil';

const TAHAN_SELESAI_MS = 1500;

/** How far the replica's download is. One that breaks off just disappears: only a whole one is called "Selesai". */
export function SyncDownloadProgress() {
  const { hijau, biru } = useWarna();
  const { downloading, downloadError, connected, progress, progressTotal } = usePowerSyncStatus();
  const [tampil, setTampil] = useState(false);
  const terputus = !downloading && (downloadError !== null || !connected);
  // Each new connection begins with a download, which is mostly of nothing and not worth a notice.
  const adaYangDiunduh = downloading && progressTotal !== 0;
  if (tampil ? terputus : adaYangDiunduh) setTampil(!tampil);

  const selesai = tampil && !downloading;
  useSetelahSelama(selesai, TAHAN_SELESAI_MS, () => setTampil(false));
  if (!tampil) return null;

  const berjalan = progressTotal ? `${Math.round((progress ?? 0) * 100)}%` : '···';
  return (
    <Pil warna={selesai ? WARNA_PIL.terunduh : WARNA_PIL.mengunduh} style={gaya.rendah}>
      <IsiPil
        Icon={CloudDownload}
        ukuranIkon={12}
        teks={selesai ? '100% Selesai' : berjalan}
        warna={selesai ? hijau[700] : biru[700]}
      />
    </Pil>
  );
}

const gaya = StyleSheet.create({
  rendah: { minHeight: 26 },
});
