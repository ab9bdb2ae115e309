import { StyleSheet, View } from 'react-native';

import { JARAK, TEPI } from '@/components/daftar/ukuran';
import { Chip } from '@/shared/ui/Chip';
import { GulirSamping } from '@/shared/ui/GulirSamping';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { fmtAngka } from '@/shared/util/angka';

import { labelJenisWo } from '../../jenis';
import { LABEL_PRIORITAS_WO } from '../../status';
import {
  hitungUsulan,
  MODUL_USULAN,
  URUT_PRIORITAS_USULAN,
  type SaringanUsulan,
  type UsulanWo,
} from '../../usulan/aturan';

interface BilahSaringProps {
  /** Left out until the proposals are known. */
  semua: readonly UsulanWo[] | undefined;
  saringan: SaringanUsulan;
  onUbah: (saringan: SaringanUsulan) => void;
}

/** Narrows the proposals to one kind of work and to one priority. */
export function BilahSaring({ semua, saringan, onUbah }: BilahSaringProps) {
  const { garis } = useWarna();
  const { modul, prioritas } = saringan;
  const jumlah = semua && hitungUsulan(semua, saringan);
  return (
    <GulirSamping contentContainerStyle={gaya.saring}>
      <ChipSaring label="Semua jenis" aktif={!modul} onPress={() => onUbah({ ...saringan, modul: null })} />
      {MODUL_USULAN.map((satu) => (
        <ChipSaring
          key={satu}
          label={labelJenisWo(satu)}
          jumlah={jumlah?.modul(satu)}
          aktif={modul === satu}
          onPress={() => onUbah({ ...saringan, modul: modul === satu ? null : satu })}
        />
      ))}
      <View style={[gaya.sekat, { backgroundColor: garis }]} />
      {URUT_PRIORITAS_USULAN.map((satu) => (
        <ChipSaring
          key={satu}
          label={LABEL_PRIORITAS_WO[satu]}
          jumlah={jumlah?.prioritas(satu)}
          aktif={prioritas === satu}
          onPress={() => onUbah({ ...saringan, prioritas: prioritas === satu ? null : satu })}
        />
      ))}
    </GulirSamping>
  );
}

interface ChipSaringProps {
  label: string;
  jumlah?: number;
  aktif: boolean;
  onPress: () => void;
}

function ChipSaring({ label, jumlah, aktif, onPress }: ChipSaringProps) {
  const { aksenIsi, teksDiAksen, redup } = useWarna();
  return (
    <Chip
      label={label}
      terpilih={aktif}
      warna={aktif ? teksDiAksen : undefined}
      ujung={
        jumlah !== undefined && (
          <Text variant="keterangan" style={{ color: aktif ? teksDiAksen : redup }}>
            {fmtAngka(jumlah)}
          </Text>
        )
      }
      style={aktif && { backgroundColor: aksenIsi, borderColor: aksenIsi }}
      onPress={onPress}
    />
  );
}

const gaya = StyleSheet.create({
  saring: { alignItems: 'center', gap: spacing.sm, paddingHorizontal: TEPI, paddingBottom: JARAK },
  sekat: { width: 1, height: 24 },
});
