/*
 * Draws a two-part switch for whose patrols are shown. It is controlled from outside: the scope in
 * force comes in as a prop, and a tap merely reports the wanted one, so the highlight moves once
 * the parent hands the new scope back.
 */
import { StyleSheet, View } from 'react-native';

import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius } from '@/shared/ui/token';

import type { LingkupRekap } from '../../aturan/cakupan';
import type { LingkupSesi } from '../../data/riwayat';

export interface PilihCakupanProps {
  peran: LingkupRekap;
  cakupan: LingkupSesi;
  onCakupan: (cakupan: LingkupSesi) => void;
}

/** Switches between the area's patrols and the user's own, for the roles that see both. */
export function PilihCakupan({ peran, cakupan, onCakupan }: PilihCakupanProps) {
  const { abu, permukaan } = useWarna();
  // Callers may render the switch without asking about the role first. Where there is no choice it
  // takes up no room, while `cakupan` still governs what they list.
  if (!peran.bolehPilih) return null;
  const pilihan: [LingkupSesi, string][] = [
    ['wilayah', peran.labelWilayah],
    ['saya', 'Saya'],
  ];
  return (
    <View style={[gaya.bilah, { backgroundColor: abu[200] }]}>
      {pilihan.map(([key, label]) => {
        // The part already chosen can be tapped too, so `onCakupan` has to bear being called with
        // the scope in force.
        const aktif = key === cakupan;
        return (
          <Sentuh
            key={key}
            aria-selected={aktif}
            onPress={() => onCakupan(key)}
            style={[gaya.ruas, aktif && { backgroundColor: permukaan }]}
          >
            <Text variant="label" warna={aktif ? 'teks' : 'sekunderLembut'} style={aktif ? gaya.tebal : gaya.biasa}>
              {label}
            </Text>
          </Sentuh>
        );
      })}
    </View>
  );
}

const gaya = StyleSheet.create({
  bilah: { flexDirection: 'row', padding: 2, borderRadius: radius.md },
  ruas: { flex: 1, height: 36, alignItems: 'center', justifyContent: 'center', borderRadius: radius.sm },
  tebal: { fontWeight: '700' },
  biasa: { fontWeight: '500' },
});
