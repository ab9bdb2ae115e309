import ChevronDown from 'lucide-react-native/icons/chevron-down';
import ChevronUp from 'lucide-react-native/icons/chevron-up';
import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { useBagianBernama } from '@/components/form/tuju-isian';
import { buatGaya } from '@/shared/ui/gaya';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';

import { TombolKecil } from './TombolKecil';

interface PilihanProps {
  lengkap: boolean;
  /** Somebody has begun to choose by hand. */
  sebagian: boolean;
  onBatalUbah: () => void;
  /** Ways to fill in all levels at once. */
  pintasan?: ReactNode;
  /** A choice for each level. */
  children: ReactNode;
}

interface PemilihWilayahProps extends PilihanProps {
  /** A complete area is being changed. */
  mengubah: boolean;
  /** Stands for a complete area. */
  ringkasan: ReactNode;
}

/** The part of a form where the work area is chosen: one card once that's done. */
export function PemilihWilayah({ mengubah, ringkasan, ...pilihan }: PemilihWilayahProps) {
  return pilihan.lengkap && !mengubah ? ringkasan : <Pilihan {...pilihan} />;
}

/** The area pickers. They start folded each time they are mounted. */
function Pilihan({ lengkap, sebagian, onBatalUbah, pintasan, children }: PilihanProps) {
  const gaya = gayaPemilih(useWarna());
  const [dibuka, setDibuka] = useState(false);
  const selaluTerbuka = !pintasan || (!lengkap && sebagian);
  const terbuka = selaluTerbuka || dibuka;
  const kendali = useBagianBernama('UP3 ULP Sub-ULP Penyulang Zona Segmen', () => setDibuka(true));
  return (
    <View style={gaya.bagian}>
      {pintasan}
      {(lengkap || !selaluTerbuka) && (
        <View ref={kendali} style={gaya.kendali}>
          {selaluTerbuka ? (
            <Text style={gaya.judul}>Ubah wilayah</Text>
          ) : (
            <TombolKecil
              label="Pilih manual"
              Ikon={terbuka ? ChevronUp : ChevronDown}
              terbuka={terbuka}
              onPress={() => setDibuka(!dibuka)}
            />
          )}
          {lengkap && <TombolKecil label="Batal" onPress={onBatalUbah} />}
        </View>
      )}
      {terbuka && children}
    </View>
  );
}

const gayaPemilih = buatGaya((palet) =>
  StyleSheet.create({
    bagian: { gap: spacing.md },
    kendali: { minHeight: 32, flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
    judul: { fontSize: 13, lineHeight: 18, fontWeight: '700', color: palet.sekunder },
  }),
);
