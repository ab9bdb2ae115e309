/*
 * Shows three switches, for notices, for saving photos to the gallery and for the light mode. The
 * notice permission belongs to the parent, while the other two rows read their own stores, and a
 * tap goes to an action whose result comes back through those sources. The gallery row also
 * follows the phone's permission, because the stored wish alone doesn't say whether photos can be
 * saved.
 */
import Camera from 'lucide-react-native/icons/camera';
import Gauge from 'lucide-react-native/icons/gauge';
import MessageCircle from 'lucide-react-native/icons/message-circle';
import { useEffect, useState, type ComponentProps } from 'react';

import { appState } from '@/platform/app-state';
import { cekIzinGaleri, type IzinGaleri } from '@/shared/foto/album/izin';
import { useGaleriPrefs } from '@/shared/foto/album/preferensi';
import {
  RAM_PERANGKAT,
  RINGAN_OTOMATIS,
  setModeRingan,
  useModeRingan,
  usePilihanModeRingan,
} from '@/shared/ui/mode-ringan';
import { ShadowedSwitch } from '@/shared/ui/ShadowedSwitch';

import { tampilkanGagalSimpan, toggleNotif, toggleSimpanKeGaleri } from '../aksi';
import { keadaanGaleri, TEKS_GALERI, teksModeRingan } from '../aturan';
import { SectionCard, Separator, SettingRow } from './Baris';

/** The switches. Each shows what its owner has stored, and not the user's last tap. */
export function SeksiData(izin: BarisNotifikasiProps) {
  return (
    <SectionCard title="Notifikasi & Data">
      <BarisNotifikasi {...izin} />
      <Separator />
      <BarisGaleri />
      <Separator />
      <BarisModeRingan />
    </SectionCard>
  );
}

interface BarisSaklarProps extends ComponentProps<typeof SettingRow> {
  nyala: boolean;
  onUbah: (nyala: boolean) => void;
}

/**
 * The row's title doubles as the switch's accessible name, so a change of title also changes what
 * a screen reader says and what the tests look for.
 */
function BarisSaklar({ nyala, onUbah, ...baris }: BarisSaklarProps) {
  const saklar = <ShadowedSwitch accessibilityLabel={baris.title} value={nyala} onValueChange={onUbah} />;
  return <SettingRow {...baris} right={saklar} />;
}

interface BarisNotifikasiProps {
  izinNotif: boolean;
  onIzinNotif: (diizinkan: boolean) => void;
}

function BarisNotifikasi({ izinNotif, onIzinNotif }: BarisNotifikasiProps) {
  return (
    <BarisSaklar
      IconLeft={MessageCircle}
      title="Notifikasi sinkron selesai"
      desc={izinNotif ? 'Beri tahu saat batch pending berhasil terkirim' : 'Tap toggle untuk minta izin notifikasi'}
      nyala={izinNotif}
      onUbah={(nyala) => toggleNotif(nyala, onIzinNotif)}
    />
  );
}

function BarisGaleri() {
  const { simpanKeGaleri } = useGaleriPrefs();
  const [izin, setIzin] = useState<IzinGaleri | null>(null);

  // The user can take the permission back in the phone's settings, and photos would then silently not be saved.
  useEffect(() => {
    // With saving turned off, the permission doesn't matter, so it is neither read nor watched.
    // Turning it on runs the effect again, and the returned unsubscribe ends the old watch.
    if (!simpanKeGaleri) return;
    const baca = () => void cekIzinGaleri().then(setIzin);
    baca();
    return appState.subscribe((keadaan) => keadaan === 'active' && baca());
  }, [simpanKeGaleri]);

  const keadaan = keadaanGaleri(simpanKeGaleri, izin);
  // setIzin goes along so that the action can pass on a new permission at once, without waiting
  // for the next return to the app.
  const ubah = (nyala: boolean) => toggleSimpanKeGaleri(nyala, setIzin).catch(tampilkanGagalSimpan);
  return (
    <BarisSaklar
      IconLeft={Camera}
      title="Simpan foto ke galeri"
      desc={TEKS_GALERI[keadaan]}
      nyala={simpanKeGaleri}
      onUbah={ubah}
      onPress={keadaan === 'dicabut' ? () => ubah(true) : undefined}
    />
  );
}

/**
 * The hooks stand inside the props, but they run on every render and in the same order. Moving one
 * behind a condition would break that.
 */
function BarisModeRingan() {
  return (
    <BarisSaklar
      IconLeft={Gauge}
      title="Mode ringan"
      desc={teksModeRingan({ pilihan: usePilihanModeRingan(), ram: RAM_PERANGKAT, otomatis: RINGAN_OTOMATIS })}
      nyala={useModeRingan()}
      onUbah={(nyala) => setModeRingan(nyala).catch(tampilkanGagalSimpan)}
    />
  );
}
