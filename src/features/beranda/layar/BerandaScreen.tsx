import LogOut from 'lucide-react-native/icons/log-out';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { useAuth } from '@/shared/auth/store';
import { adaJaringan, useNetStore } from '@/shared/network/net';
import { useSyncPendingCount } from '@/shared/sync/pending-count';
import { showDialog } from '@/shared/ui/dialog/dialog';
import { buatGaya } from '@/shared/ui/gaya';
import { Logo } from '@/shared/ui/Logo';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { Tombol } from '@/shared/ui/Tombol';

import { keadaanKirim, keadaanSesi } from '../aturan';
import { KartuKeadaan } from '../bagian/KartuKeadaan';
import { KartuPengguna } from '../bagian/KartuPengguna';

function tanyaKeluar(belumTerkirim: number): void {
  const keluar = () => void useAuth.getState().logout();
  const [judul, pesan] =
    belumTerkirim > 0
      ? [
          'Ada data belum tersinkron',
          `${belumTerkirim} item (foto/aksi/mutasi) belum terkirim ke server. Data ini aman tersimpan di perangkat dan akan otomatis sync saat Anda login kembali di akun ini. Lanjut keluar?`,
        ]
      : ['Keluar dari Dorirur?', 'Data lokal (gardu, laporan pending) akan tetap tersimpan di perangkat.'];
  showDialog(judul, pesan, [
    { label: 'Batal', kind: 'cancel' },
    { label: 'Keluar', kind: 'destructive', onPress: keluar },
  ]);
}

export function BerandaScreen() {
  const { user, sesiServer, butuhPassword, isLoading } = useAuth();
  const tersambung = useNetStore(adaJaringan);
  const hitungan = useSyncPendingCount(3000);
  const tepi = useSafeAreaInsets();
  const warna = useWarna();
  const gaya = gayaBeranda(warna);
  if (!user) return null;

  // Whoever is signing out has no server session any more, and needs none.
  const sesi = keadaanSesi({ tersambung, sesiServer: sesiServer || isLoading, butuhPassword });
  return (
    <ScrollView
      contentContainerStyle={[
        gaya.isi,
        { paddingTop: tepi.top + spacing['2xl'], paddingBottom: tepi.bottom + spacing['3xl'] },
      ]}
    >
      <View style={gaya.kepala}>
        <Logo.Mark width={32} height={32} />
        <Text style={gaya.produk} role="heading" aria-level={1}>
          Dorirur
        </Text>
      </View>
      <KartuPengguna user={user} />
      <Text style={gaya.bagian} role="heading" aria-level={2}>
        Di HP ini
      </Text>
      <KartuKeadaan {...keadaanKirim(user.id, hitungan)} />
      {sesi ? <KartuKeadaan {...sesi} /> : null}
      <Tombol
        rupa="garis"
        nada="bahaya"
        Icon={LogOut}
        label={isLoading ? 'Keluar…' : 'Keluar dari akun'}
        disabled={isLoading}
        onPress={() => tanyaKeluar(hitungan.total)}
      />
    </ScrollView>
  );
}

const gayaBeranda = buatGaya((palet) =>
  StyleSheet.create({
    isi: {
      flexGrow: 1,
      width: '100%',
      maxWidth: 560,
      alignSelf: 'center',
      paddingHorizontal: spacing.xl,
      gap: spacing.lg,
    },
    kepala: { flexDirection: 'row', alignItems: 'center', gap: spacing.md, marginBottom: spacing.md },
    produk: { fontSize: 20, fontWeight: '700', color: palet.teks },
    bagian: { marginTop: spacing.lg, fontSize: 13, fontWeight: '600', color: palet.redup },
  }),
);
