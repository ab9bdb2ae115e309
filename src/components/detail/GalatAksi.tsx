import ShieldAlert from 'lucide-react-native/icons/shield-alert';
import X from 'lucide-react-native/icons/x';
import { StyleSheet } from 'react-native';

import { KotakPesan } from '@/shared/ui/KotakPesan';
import { useWarna } from '@/shared/ui/tema';
import { spacing } from '@/shared/ui/token';
import { TombolIkon } from '@/shared/ui/Tombol';

export interface GalatAksiProps {
  pesan: string;
  onTutup: () => void;
}

/** Why the last action failed. It stays until it is closed or the next action starts. */
export function GalatAksi({ pesan, onTutup }: GalatAksiProps) {
  const tutup = (
    <TombolIkon label="Tutup pesan" Icon={X} nada="bahaya" ukuranIkon={18} onPress={onTutup} style={gaya.tutup} />
  );
  return <KotakPesan nada="bahaya" Icon={ShieldAlert} judul="Aksi gagal" pesan={pesan} ujung={tutup} />;
}

/** The message of a failed action without a title and a close button. It stays until the next action starts. */
export function GalatAksiPolos({ pesan }: GalatAksiProps) {
  return (
    <KotakPesan nada="bahaya" Icon={null} pesan={pesan} style={[gaya.polos, { borderLeftColor: useWarna().bahaya }]} />
  );
}

const gaya = StyleSheet.create({
  tutup: { margin: -spacing.md },
  polos: { borderLeftWidth: 3 },
});
