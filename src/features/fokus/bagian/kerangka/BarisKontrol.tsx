import Search from 'lucide-react-native/icons/search';
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';

import { useLayarSempit } from '@/components/daftar/ukuran';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';

import { TINGGI_KONTROL_ATAS } from '../../aturan';
import type { JenisFokus } from '../../peran';
import { warnaFokusTema, warnaPermukaanFokus } from '../../warna';
import { KacaFokus } from './KacaFokus';
import { KapsulSaring } from './KapsulSaring';
import type { GantiJenis } from './props';

const TAB: readonly { kunci: JenisFokus; label: string }[] = [
  { kunci: 'eksekutor', label: 'Eksekutor' },
  { kunci: 'inspeksi', label: 'Inspeksi' },
];

interface BarisKontrolProps {
  gantiJenis?: GantiJenis;
  onCari: () => void;
}

/** What stands under the top card: the search, the view and the network filter. */
export const BarisKontrol = memo(function BarisKontrol({ gantiJenis, onCari }: BarisKontrolProps) {
  const { sekunder } = useWarna();
  const sempit = useLayarSempit();
  return (
    <View pointerEvents="box-none" style={gaya.baris}>
      <KacaFokus style={gaya.cari}>
        <Sentuh aria-label="Cari gardu, laporan, alamat" onPress={onCari} style={gaya.cari}>
          <Search size={17} color={sekunder} />
        </Sentuh>
      </KacaFokus>
      {gantiJenis && <PilihanTampilan {...gantiJenis} />}
      <KapsulSaring pendek={sempit && !!gantiJenis} />
    </View>
  );
});

function PilihanTampilan({ nilai, onUbah }: GantiJenis) {
  const palet = useWarna();
  const { biru, abu } = warnaFokusTema(palet);
  return (
    <KacaFokus role="tablist" style={gaya.pilihan}>
      {TAB.map(({ kunci, label }) => {
        const terpilih = kunci === nilai;
        return (
          <Sentuh
            key={kunci}
            role="tab"
            aria-selected={terpilih}
            onPress={() => !terpilih && onUbah(kunci)}
            style={[gaya.tab, terpilih && { backgroundColor: warnaPermukaanFokus(palet).pilihan }]}
          >
            <Text variant="label" style={{ color: terpilih ? biru : abu }}>
              {label}
            </Text>
          </Sentuh>
        );
      })}
    </KacaFokus>
  );
}

const gaya = StyleSheet.create({
  baris: { height: TINGGI_KONTROL_ATAS, flexDirection: 'row', justifyContent: 'center', gap: spacing.md },
  cari: {
    width: TINGGI_KONTROL_ATAS,
    height: TINGGI_KONTROL_ATAS,
    alignItems: 'center',
    justifyContent: 'center',
  },
  pilihan: { height: TINGGI_KONTROL_ATAS, flexDirection: 'row', padding: 3 },
  tab: { height: TINGGI_KONTROL_ATAS - 6, justifyContent: 'center', paddingHorizontal: spacing.lg, borderRadius: 15 },
});
