import Play from 'lucide-react-native/icons/play';
import Route from 'lucide-react-native/icons/route';
import { useState } from 'react';
import { StyleSheet } from 'react-native';

import { FormSection } from '@/components/form/FormSection';
import { useKatalogJtm } from '@/features/aset-jtm/data/lines';
import { useAuth } from '@/shared/auth/store';
import { useTerhubung } from '@/shared/network/net';
import { jalankanAksi } from '@/shared/ui/jalankan-aksi';
import { KotakPesan } from '@/shared/ui/KotakPesan';
import { Sentuh } from '@/shared/ui/Sentuh';
import { Text } from '@/shared/ui/Text';
import { Tombol } from '@/shared/ui/Tombol';
import { useSatuPerSatu } from '@/shared/util/use-satu-per-satu';

import { TUJUAN_KOSONG, type TujuanSesi } from '../../aturan/tujuan';
import { tujuanTerencana } from '../../aturan/tujuan-terencana';
import { ALAT_TIER2 } from '../../aturan/ukur';
import { useDataPatroliOffline } from '../../data/patroli-offline';
import { mulaiSesi } from '../../kirim/sesi';
import type { Tier } from '../../rekaman';
import { StatusSiapOffline } from '../StatusSiapOffline';
import { PilihTujuanSesi } from '../tujuan/PilihTujuanSesi';

const TEKS: Readonly<Record<Tier, { title: string; description: string }>> = {
  1: { title: 'Mulai sesi patroli', description: 'Catat hasil di tiap titik, selesaikan di hari yang sama.' },
  2: {
    title: 'Mulai patroli Tier 2',
    description: 'Pengukuran dengan alat — pilih Thermovision / PD, catat angka & foto alat di tiap titik.',
  },
};

interface KartuMulaiProps {
  tier: Tier;
  /** The target of the link that led here. */
  awal: TujuanSesi | null;
  onDimulai: () => void;
  onSusulan: () => void;
}

/** Starts a patrol: where it goes, and whether the phone is ready for it. */
export function KartuMulai({ tier, awal, onDimulai, onSusulan }: KartuMulaiProps) {
  const [nilai, setNilai] = useState<TujuanSesi>({ ...TUJUAN_KOSONG, ...awal });
  const { up3, ulp } = nilai;
  const user = useAuth((state) => state.user);
  const userId = user?.id;
  const siap = !!up3 && !!ulp;
  const dataOffline = useDataPatroliOffline(siap ? ulp : null);

  const { sibuk, mulai } = useSatuPerSatu(async () => {
    if (!userId || !up3 || !ulp) return;
    const alat = tier === 2 ? ALAT_TIER2 : [];
    const sesi = { userId, up3, ulp, ...tujuanTerencana(nilai), tier, alat };
    if (await jalankanAksi(() => mulaiSesi(sesi), 'Sesi gagal dimulai')) onDimulai();
  });
  return (
    <FormSection Icon={Route} {...TEKS[tier]}>
      <PilihTujuanSesi akun={user ?? {}} nilai={nilai} onChange={setNilai} />
      {siap && <StatusSiapOffline ulp={ulp} data={dataOffline} />}
      <PeringatanKatalog />
      <Tombol
        label={siap ? 'Mulai sesi' : 'Pilih ULP dulu'}
        Icon={siap ? Play : undefined}
        nada={siap && !sibuk ? 'aksen' : 'netral'}
        disabled={!siap}
        sibuk={sibuk}
        onPress={() => void mulai()}
      />
      {tier === 1 && (
        <Sentuh role="link" disabled={sibuk} onPress={onSusulan} style={gaya.tautan}>
          <Text variant="isi" warna="sekunder">
            {'Patroli hari lalu belum tercatat? '}
            <Text warna="aksen" style={gaya.tebal}>
              Catat susulan
            </Text>
          </Text>
        </Sentuh>
      )}
    </FormSection>
  );
}

/** Without the lines, no result finds its segment by itself. */
function PeringatanKatalog() {
  const { katalog, isLoading } = useKatalogJtm();
  const terhubung = useTerhubung();
  if (isLoading || katalog.length > 0) return null;
  return (
    <KotakPesan
      nada="pending"
      pesan={
        terhubung
          ? 'Data jalur JTM belum termuat — segmen otomatis belum bisa dipakai.'
          : 'Data jalur JTM belum pernah diunduh di HP ini. Buka halaman ini sekali saat online supaya segmen bisa dipilih otomatis di lapangan.'
      }
    />
  );
}

const gaya = StyleSheet.create({
  tautan: { minHeight: 44, alignItems: 'center', justifyContent: 'center' },
  tebal: { fontWeight: '700' },
});
