import { router } from 'expo-router';
import LayoutGrid from 'lucide-react-native/icons/layout-grid';
import { memo, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { SyncStatusButton } from '@/features/beranda/bagian/bilah-atas/SyncStatusButton';
import { TombolBilah, TombolNotifikasi } from '@/features/beranda/bagian/bilah-atas/TombolBilah';
import { useSapaan } from '@/features/beranda/use-sapaan';
import { useJumlahNotifikasi } from '@/features/notifikasi/data';
import { useAuth } from '@/shared/auth/store';
import { useTerhubung } from '@/shared/network/net';
import { useSyncPendingCount } from '@/shared/sync/pending-count';
import { Logo } from '@/shared/ui/Logo';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { fontSize, spacing } from '@/shared/ui/token';
import { gabungTeks } from '@/shared/util/teks';

import { UKURAN_TOMBOL_ATAS } from '../../aturan';
import { warnaFokusTema } from '../../warna';
import { namaTampil, teksOffline, teksPeranUnit } from './identitas';
import { KacaFokus } from './KacaFokus';
import type { KerangkaFokusProps } from './props';

interface KartuAtasProps {
  keadaanOffline: KerangkaFokusProps['keadaanOffline'];
  ringkasan: ReactNode;
  onMenu: () => void;
}

const bukaSinkron = () => router.push('/powersync');
const bukaNotifikasi = () => router.push('/notifikasi');

/** Who works here, and how the phone stands with the server. */
export const KartuAtas = memo(function KartuAtas({ keadaanOffline, ringkasan, onMenu }: KartuAtasProps) {
  return (
    <KacaFokus style={gaya.kartu}>
      <View style={gaya.atas}>
        <Logo.Mark width={28} height={28} />
        <Identitas keadaanOffline={keadaanOffline} />
        <TombolSinkron />
        <Lonceng />
        <TombolBilah Icon={LayoutGrid} label="Menu lengkap" onPress={onMenu} />
      </View>
      {ringkasan}
    </KacaFokus>
  );
});

function Identitas({ keadaanOffline }: Pick<KartuAtasProps, 'keadaanOffline'>) {
  const user = useAuth((auth) => auth.user);
  const tema = warnaFokusTema(useWarna());
  const sapaan = useSapaan();
  const offline = teksOffline(keadaanOffline);
  const peranUnit = teksPeranUnit(user);
  return (
    <View style={gaya.identitas}>
      <Text numberOfLines={1} warna="sekunderLembut" style={gaya.kecil}>
        {offline ? <Text style={[gaya.tebal, { color: tema.amber }]}>{offline}</Text> : sapaan}
        {gabungTeks('', [peranUnit && ` · ${peranUnit}`])}
      </Text>
      <Text variant="label" numberOfLines={1} adjustsFontSizeToFit minimumFontScale={0.85} style={gaya.nama}>
        {namaTampil(user)}
      </Text>
    </View>
  );
}

/** Reads the counts by itself, so that each photo that is sent redraws only this button. */
const TombolSinkron = memo(function TombolSinkron() {
  const counts = useSyncPendingCount();
  const online = useTerhubung();
  if (counts.milik === null) return null;
  return <SyncStatusButton counts={counts} online={online} onPress={bukaSinkron} size={UKURAN_TOMBOL_ATAS} />;
});

const Lonceng = memo(function Lonceng() {
  return <TombolNotifikasi jumlah={useJumlahNotifikasi()} onPress={bukaNotifikasi} />;
});

const gaya = StyleSheet.create({
  kartu: { gap: spacing.sm, paddingHorizontal: 10, paddingVertical: spacing.md },
  atas: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  identitas: { flex: 1 },
  kecil: { fontSize: fontSize.tiny, lineHeight: 15, fontWeight: '500' },
  tebal: { fontWeight: '600' },
  nama: { fontSize: fontSize.name, fontWeight: '700' },
});
