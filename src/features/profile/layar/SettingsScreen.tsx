import KeyRound from 'lucide-react-native/icons/key-round';
import LogOut from 'lucide-react-native/icons/log-out';
import MessageCircle from 'lucide-react-native/icons/message-circle';
import { useCallback, useEffect, useRef, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { appState } from '@/platform/app-state';
import { notifications } from '@/platform/notifications';
import type { SessionUser } from '@/shared/auth/schemas';
import { useAuth } from '@/shared/auth/store';
import { useOfflineMapDownload, useOfflineMapStatus } from '@/shared/map/offline/bundel-hooks';
import { getDeviceMeta, type DeviceMeta } from '@/shared/secure/device';
import { useSyncPendingCount } from '@/shared/sync/pending-count';
import { buatGaya } from '@/shared/ui/gaya';
import { TINGGI_BILAH } from '@/shared/ui/header/tinggi';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { Tombol } from '@/shared/ui/Tombol';

import { confirmLogout } from '../aksi';
import { profileApi, type WaStatus } from '../api';
import { barisPeta, KOSONG } from '../aturan';
import { SectionCard, Separator, SettingRow, StatusMeta } from '../bagian/Baris';
import { BarisTema } from '../bagian/BarisTema';
import { ChangePasswordModal } from '../bagian/ChangePasswordModal';
import { OfflineMapModal } from '../bagian/OfflineMapModal';
import { ProfileHero } from '../bagian/ProfileHero';
import { SeksiBantuan } from '../bagian/SeksiBantuan';
import { SeksiData } from '../bagian/SeksiData';
import { SeksiKerjaLapangan } from '../bagian/SeksiKerjaLapangan';
import { WhatsAppModal } from '../bagian/WhatsAppModal';
import { useAvatar } from '../use-avatar';
import { barisWhatsApp } from '../whatsapp';

/** The user's profile and the app's preferences. It stores none of them itself. */
export function SettingsScreen() {
  const user = useAuth((state) => state.user);
  return user ? <Pengaturan user={user} /> : null;
}

function Pengaturan({ user }: { user: SessionUser }) {
  const gaya = gayaLayar(useWarna());
  const tepi = useSafeAreaInsets();
  const [lembar, setLembar] = useState<'password' | 'whatsapp' | 'peta' | null>(null);
  const tutup = () => setLembar(null);
  const { openAvatarPicker, ...avatar } = useAvatar(user);
  const { waStatus, refreshWaStatus } = useWaStatus();
  const perangkat = useDeviceMeta();
  const izin = useIzinNotif();
  const statusPeta = useOfflineMapStatus();
  const unduhanPeta = useOfflineMapDownload();

  const wa = barisWhatsApp(waStatus);
  function bukaWhatsApp(): void {
    // Without a signal, the first read has failed.
    refreshWaStatus();
    setLembar('whatsapp');
  }
  return (
    <View style={gaya.layar}>
      <ScrollView contentContainerStyle={{ paddingTop: tepi.top + TINGGI_BILAH, paddingBottom: tepi.bottom + 40 }}>
        <ProfileHero user={user} {...avatar} onPressAvatar={openAvatarPicker} />
        <SectionCard title="Akun">
          <SettingRow
            IconLeft={KeyRound}
            title="Ubah Password"
            desc="Perbarui password akun Anda"
            onPress={() => setLembar('password')}
          />
          <Separator />
          <SettingRow
            IconLeft={MessageCircle}
            title="Nomor WhatsApp"
            desc={wa.desc}
            right={wa.tanda && <StatusMeta {...wa.tanda} />}
            onPress={bukaWhatsApp}
          />
        </SectionCard>
        <SeksiKerjaLapangan user={user} {...izin} peta={barisPeta(statusPeta)} onPeta={() => setLembar('peta')} />
        <SectionCard title="Tampilan">
          <BarisTema />
        </SectionCard>
        <SeksiData {...izin} />
        <SeksiBantuan deviceId={perangkat?.deviceId} />
        <TombolKeluar />
        <Text variant="rubrik" style={gaya.kaki}>
          Dorirur · v{perangkat?.appVersion ?? KOSONG}
        </Text>
      </ScrollView>
      <ChangePasswordModal visible={lembar === 'password'} onClose={tutup} />
      <WhatsAppModal
        visible={lembar === 'whatsapp'}
        currentStatus={waStatus}
        onClose={tutup}
        onChanged={refreshWaStatus}
      />
      <OfflineMapModal visible={lembar === 'peta'} onClose={tutup} status={statusPeta} download={unduhanPeta} />
    </View>
  );
}

/** A read that fails leaves what was known before, and so does one that a later read has overtaken. */
function useWaStatus() {
  const [waStatus, setWaStatus] = useState<WaStatus | null>(null);
  const ditanya = useRef(0);
  const dijawab = useRef(0);
  const refreshWaStatus = useCallback(() => {
    const urutan = ++ditanya.current;
    const tampilkan = (status: WaStatus) => {
      if (urutan < dijawab.current) return;
      dijawab.current = urutan;
      setWaStatus(status);
    };
    profileApi.wa.status().then(tampilkan, () => {});
  }, []);
  useEffect(() => refreshWaStatus(), [refreshWaStatus]);
  return { waStatus, refreshWaStatus };
}

/** The phone's permission for notices, which several rows show. It changes through them, and in the phone's settings. */
function useIzinNotif() {
  const [izinNotif, onIzinNotif] = useState(false);
  useEffect(() => {
    const baca = () => void notifications.isAllowed().then(onIzinNotif, () => onIzinNotif(false));
    baca();
    return appState.subscribe((keadaan) => keadaan === 'active' && baca());
  }, []);
  return { izinNotif, onIzinNotif };
}

function useDeviceMeta(): DeviceMeta | null {
  const [meta, setMeta] = useState<DeviceMeta | null>(null);
  useEffect(() => void getDeviceMeta().then(setMeta, () => {}), []);
  return meta;
}

function TombolKeluar() {
  const palet = useWarna();
  const { total } = useSyncPendingCount(3000);
  return (
    <Tombol
      rupa="polos"
      ukuran="besar"
      Icon={LogOut}
      label="Keluar dari akun"
      warna={palet.bahaya}
      sibuk={useAuth((state) => state.isLoading)}
      onPress={() => void confirmLogout(total)}
      style={gayaLayar(palet).keluar}
    />
  );
}

const gayaLayar = buatGaya((palet) =>
  StyleSheet.create({
    layar: { flex: 1, backgroundColor: palet.latarProfil },
    keluar: {
      marginTop: spacing['3xl'],
      borderRadius: 0,
      borderTopWidth: 1,
      borderBottomWidth: 1,
      borderColor: palet.garisProfil,
      backgroundColor: palet.permukaan,
    },
    kaki: { marginTop: spacing['2xl'], textAlign: 'center', textTransform: 'uppercase' },
  }),
);
