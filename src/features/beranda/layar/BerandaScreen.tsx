import { ScrollView, StyleSheet } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { labelPeranTampil } from '@/shared/auth/roles';
import { useAuth } from '@/shared/auth/store';
import { useAdaJaringan } from '@/shared/network/net';
import { useSyncPendingCount } from '@/shared/sync/pending-count';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';

import { keadaanKirim, keadaanSesi, unitKerja } from '../aturan';
import { jarakAtasTopBar, TINGGI_TOP_BAR } from '../bagian/bilah-atas/TopBar';
import { bukaStatusSinkron, TopBarBeranda } from '../bagian/bilah-atas/TopBarBeranda';
import { KartuKeadaan } from '../bagian/KartuKeadaan';
import { KartuPengguna } from '../bagian/KartuPengguna';
import { BilahBawahBeranda } from '../bagian/navigasi/BilahBawahBeranda';
import { jarakBawahNav, TINGGI_NAV } from '../bagian/navigasi/BottomNav';
import { TINGGI_PIL } from '../bagian/navigasi/PilDraf';

export function BerandaScreen() {
  const { user, sesiServer, butuhPassword, isLoading } = useAuth();
  const tersambung = useAdaJaringan();
  const hitungan = useSyncPendingCount(3000);
  const tepi = useSafeAreaInsets();
  if (!user) return null;

  // During a sign-out the server session is gone already, which needs no warning.
  const sesi = keadaanSesi({ tersambung, sesiServer: sesiServer || isLoading, butuhPassword });
  const fabBase = jarakBawahNav(tepi.bottom) + TINGGI_NAV + spacing.md;
  return (
    <>
      <ScrollView
        contentContainerStyle={[
          gaya.isi,
          { paddingTop: jarakAtasTopBar(tepi.top) + TINGGI_TOP_BAR + spacing.xl, paddingBottom: fabBase + TINGGI_PIL },
        ]}
      >
        <KartuPengguna user={user} />
        <Text variant="label" warna="redup" style={gaya.bagian} role="heading" aria-level={2}>
          Di HP ini
        </Text>
        <KartuKeadaan {...keadaanKirim(user.id, hitungan)} onPress={bukaStatusSinkron} />
        {sesi ? <KartuKeadaan {...sesi} /> : null}
      </ScrollView>
      <TopBarBeranda userName={user.name} userMeta={unitKerja(user) ?? labelPeranTampil(user.role)} />
      <BilahBawahBeranda fabBase={fabBase} userId={user.id} role={user.role} />
    </>
  );
}

const gaya = StyleSheet.create({
  isi: { paddingHorizontal: spacing.lg, gap: spacing.lg },
  bagian: { marginTop: spacing.md, marginLeft: spacing.xs },
});
