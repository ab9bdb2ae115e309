import Check from 'lucide-react-native/icons/check';
import Minus from 'lucide-react-native/icons/minus';
import { StyleSheet, View } from 'react-native';

import { warnaNada, type Nada } from './nada';
import { Sentuh } from './Sentuh';
import { useWarna } from './tema';
import { Text } from './Text';
import { radius, TARGET_SENTUH } from './token';

interface CentangProps {
  aktif: boolean;
  label: string;
  /** The colour of the box while it is ticked. */
  nada?: Nada;
  disabled?: boolean;
  onPress: () => void;
}

interface KotakCentangProps extends Pick<CentangProps, 'nada'> {
  /** "mixed" when only some of what the box stands for is on. */
  aktif: boolean | 'mixed';
}

/** The box alone, for a row that can be tapped as a whole. */
export function KotakCentang({ aktif, nada = 'aksen' }: KotakCentangProps) {
  const palet = useWarna();
  const { isi } = warnaNada(palet)[nada];
  const Tanda = aktif === 'mixed' ? Minus : Check;
  const warnaKotak = aktif ? { borderColor: isi, backgroundColor: isi } : { borderColor: palet.redup };
  return (
    <View style={[gaya.kotak, warnaKotak]}>
      {aktif && <Tanda size={13} strokeWidth={3} color={palet.teksDiAksen} />}
    </View>
  );
}

/** A box that is ticked or not, with its label. */
export function Centang({ aktif, label, nada, disabled, onPress }: CentangProps) {
  return (
    <Sentuh role="checkbox" aria-checked={aktif} disabled={disabled} onPress={onPress} style={gaya.baris}>
      <KotakCentang aktif={aktif} nada={nada} />
      <Text variant="label" style={gaya.label}>
        {label}
      </Text>
    </Sentuh>
  );
}

const gaya = StyleSheet.create({
  baris: { minHeight: TARGET_SENTUH, flexDirection: 'row', alignItems: 'center', gap: 10 },
  kotak: {
    width: 18,
    height: 18,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1.5,
    borderRadius: radius.sm,
  },
  label: { flex: 1, fontWeight: '500' },
});
