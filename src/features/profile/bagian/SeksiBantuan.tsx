/*
 * Groups the help rows: sending a diagnostic report, looking for a newer version of the app, and
 * showing the device ID. The update row combines two states, the check itself and the progress of
 * a download, while the other two rows keep none.
 */
import Copy from 'lucide-react-native/icons/copy';
import LifeBuoy from 'lucide-react-native/icons/life-buoy';
import RefreshCw from 'lucide-react-native/icons/refresh-cw';
import { ActivityIndicator } from 'react-native';

import { usePasangUpdate } from '@/features/app-update/use-pasang-update';
import { bagikanDiagnostik } from '@/features/sync-status/diagnostic';
import { showDialog } from '@/shared/ui/dialog/dialog';
import { useWarna } from '@/shared/ui/tema';
import { useSatuPerSatu } from '@/shared/util/use-satu-per-satu';

import { periksaDanTawarkan } from '../aksi';
import { KOSONG, ringkasDeviceId } from '../aturan';
import { SectionCard, Separator, SettingRow } from './Baris';

const kirimDiagnostik = () =>
  bagikanDiagnostik({ judul: 'Dorirur — Laporan Diagnostik', judulGagal: 'Gagal menyiapkan laporan' });

/**
 * Without a device ID the last row shows KOSONG and gets no onPress, so it can't open an empty
 * dialog. With one, the row shows the short form and the dialog the full text.
 */
export function SeksiBantuan({ deviceId }: { deviceId: string | undefined }) {
  return (
    <SectionCard title="Bantuan & Aplikasi">
      <SettingRow
        IconLeft={LifeBuoy}
        title="Laporkan masalah"
        desc="Kirim info diagnostik ke admin lewat WhatsApp/email"
        onPress={kirimDiagnostik}
      />
      <Separator />
      <BarisPembaruan />
      <Separator />
      <SettingRow
        IconLeft={Copy}
        title="Device ID"
        desc={deviceId ? ringkasDeviceId(deviceId) : KOSONG}
        onPress={deviceId ? () => showDialog('Device ID', deviceId) : undefined}
      />
    </SectionCard>
  );
}

function BarisPembaruan() {
  const { aksen } = useWarna();
  const { mulai, persen } = usePasangUpdate();
  const { sibuk: memeriksa, mulai: periksaPembaruan } = useSatuPerSatu(async () => {
    // null means that no download is running, so 0 already counts as one: the row reads 0% and a
    // tap starts no second check. Testing for a falsy value would get that first moment wrong.
    if (persen === null) await periksaDanTawarkan(mulai);
  });

  return (
    <SettingRow
      IconLeft={RefreshCw}
      title="Periksa pembaruan"
      desc={persen === null ? 'Cek apakah ada versi aplikasi yang lebih baru' : `Mengunduh pembaruan… ${persen}%`}
      right={memeriksa && <ActivityIndicator size="small" color={aksen} />}
      onPress={periksaPembaruan}
    />
  );
}
