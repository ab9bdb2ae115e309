import SlidersHorizontal from 'lucide-react-native/icons/sliders-horizontal';
import X from 'lucide-react-native/icons/x';
import { StyleSheet } from 'react-native';

import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { TombolIkon } from '@/shared/ui/Tombol';

import { TINGGI_KONTROL_ATAS } from '../../aturan';
import { labelSaring, labelSaringRingkas, SARING_JARINGAN_KOSONG, saringAktif } from '../../saring/aturan';
import { useSaringJaringanFokus } from '../../saring/toko';
import { warnaFokusTema, warnaPermukaanFokus } from '../../warna';
import { KacaFokus } from './KacaFokus';

/** The network filter at a glance. It opens the filter's sheet, and takes the filter away. `pendek` shortens its name. */
export function KapsulSaring({ pendek }: { pendek: boolean }) {
  const palet = useWarna();
  const { biru, abu } = warnaFokusTema(palet);
  const { nilai, terapkan, setLembarBuka } = useSaringJaringanFokus();
  const aktif = saringAktif(nilai);
  const { garisSaring, pilihan } = warnaPermukaanFokus(palet);
  return (
    <KacaFokus style={[gaya.kapsul, aktif && { borderWidth: 1, borderColor: garisSaring }]}>
      <Sentuh
        aria-label={aktif ? `Filter: ${labelSaring(nilai)}. Ketuk untuk mengganti` : 'Filter penyulang, zona, segmen'}
        onPress={() => setLembarBuka(true)}
        style={gaya.badan}
      >
        <SlidersHorizontal size={15} color={aktif ? biru : abu} strokeWidth={aktif ? 2.5 : 2.25} />
        <Text
          variant="label"
          numberOfLines={1}
          mengecil
          style={[gaya.label, aktif && gaya.tebal, { color: aktif ? biru : abu }]}
        >
          {aktif ? labelSaringRingkas(nilai) : pendek ? 'Filter' : 'Filter Penyulang'}
        </Text>
      </Sentuh>
      {aktif && (
        <TombolIkon
          Icon={X}
          label="Hapus filter"
          warna={biru}
          sisi={26}
          ukuranIkon={13}
          onPress={() => terapkan(SARING_JARINGAN_KOSONG)}
          style={{ backgroundColor: pilihan }}
        />
      )}
    </KacaFokus>
  );
}

const gaya = StyleSheet.create({
  kapsul: { height: TINGGI_KONTROL_ATAS, flexShrink: 1, flexDirection: 'row', alignItems: 'center', paddingRight: 5 },
  badan: {
    height: TINGGI_KONTROL_ATAS - 2,
    flexShrink: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    paddingLeft: spacing.lg,
    paddingRight: spacing.md,
  },
  label: { flexShrink: 1, maxWidth: 150 },
  tebal: { fontWeight: '700' },
});
