import Copy from 'lucide-react-native/icons/copy';
import LifeBuoy from 'lucide-react-native/icons/life-buoy';
import RefreshCw from 'lucide-react-native/icons/refresh-cw';
import { useState } from 'react';
import { ActivityIndicator } from 'react-native';

import { usePasangUpdate } from '@/features/app-update/use-pasang-update';
import { bagikanDiagnostik } from '@/features/sync-status/diagnostic';
import { showDialog } from '@/shared/ui/dialog/dialog';
import { useWarna } from '@/shared/ui/tema';

import { periksaDanTawarkan } from '../aksi';
import { KOSONG, ringkasDeviceId } from '../aturan';
import { SectionCard, Separator, SettingRow } from './Baris';

const kirimDiagnostik = () =>
  bagikanDiagnostik({ judul: 'Dorirur — Laporan Diagnostik', judulGagal: 'Gagal menyiapkan laporan' });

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
  const [memeriksa, setMemeriksa] = useState(false);

  async function periksaPembaruan(): Promise<void> {
    if (memeriksa || persen !== null) return;
    setMemeriksa(true);
    await periksaDanTawarkan(mulai);
    setMemeriksa(false);
  }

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
