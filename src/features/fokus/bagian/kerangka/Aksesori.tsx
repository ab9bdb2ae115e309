import { router } from 'expo-router';
import FilePenLine from 'lucide-react-native/icons/file-pen-line';
import { memo, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { TombolLaporanBaru } from '@/features/beranda/bagian/navigasi/TombolLaporanBaru';
import { judulPilSesi } from '@/features/beranda/bagian/use-sesi-berjalan';
import { ruteSesiAktif } from '@/features/inspeksi-rutin/alamat';
import { useSlotSesi } from '@/features/inspeksi-rutin/data/sesi';
import { useAuth } from '@/shared/auth/store';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';

import { warnaFokusTema } from '../../warna';
import { KacaFokus } from './KacaFokus';

const TINGGI_PIL = 36;

interface PilBawahProps {
  jumlahDraf: number;
  onDraf: () => void;
  onLaporanBaru: () => void;
}

/** What the user has begun and not ended, beside the way to begin something new. */
export const PilBawah = memo(function PilBawah({ jumlahDraf, onDraf, onLaporanBaru }: PilBawahProps) {
  const { ungu } = warnaFokusTema(useWarna());
  return (
    <View pointerEvents="box-none" style={gaya.baris}>
      <View pointerEvents="box-none" style={gaya.pil}>
        <PilSesi />
        {jumlahDraf > 0 && (
          <Pil
            awal={<FilePenLine size={14} color={ungu} />}
            label={`Draf · ${jumlahDraf}`}
            ucapan={`${jumlahDraf} draf belum dikirim, lihat`}
            onPress={onDraf}
          />
        )}
      </View>
      <TombolLaporanBaru onPress={onLaporanBaru} />
    </View>
  );
});

/** The running patrols. It reads only the patrols' store: most executors never open a screen of them. */
function PilSesi() {
  const { biru } = warnaFokusTema(useWarna());
  const aktifTier = useSlotSesi(useAuth(({ user }) => user?.id ?? null));
  const tierAktif = ([1, 2] as const).filter((tier) => aktifTier?.[tier]);
  return tierAktif.map((tier) => (
    <Pil
      key={tier}
      awal={<View style={[gaya.titik, { backgroundColor: biru }]} />}
      label={judulPilSesi(tier, tierAktif.length > 1)}
      ucapan={`Lanjutkan sesi patroli Tier ${tier} yang berjalan`}
      onPress={() => router.push(ruteSesiAktif(tier))}
    />
  ));
}

interface PilProps {
  awal: ReactNode;
  label: string;
  ucapan: string;
  onPress: () => void;
}

function Pil({ awal, label, ucapan, onPress }: PilProps) {
  return (
    <KacaFokus style={gaya.satuPil}>
      <Sentuh aria-label={ucapan} onPress={onPress} style={gaya.isiPil}>
        {awal}
        <Text variant="label" numberOfLines={1} style={gaya.label}>
          {label}
        </Text>
      </Sentuh>
    </KacaFokus>
  );
}

const gaya = StyleSheet.create({
  baris: { flexDirection: 'row', alignItems: 'flex-end', justifyContent: 'space-between', gap: spacing.md },
  // The map names its source below them.
  pil: { flexShrink: 1, flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm, marginBottom: spacing.md },
  satuPil: { flexShrink: 1 },
  isiPil: {
    height: TINGGI_PIL,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    paddingHorizontal: spacing.lg,
  },
  label: { flexShrink: 1 },
  titik: { width: 7, height: 7, borderRadius: 3.5 },
});
