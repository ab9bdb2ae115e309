import { StyleSheet, View } from 'react-native';

import { useWarna } from '@/shared/ui/tema';
import { radius } from '@/shared/ui/token';

export interface BagianBatang {
  key: string;
  nilai: number;
  warna: string;
}

interface BatangTumpukProps {
  bagian: readonly BagianBatang[];
  /** What the whole bar stands for, where that is more than its parts together. */
  total?: number;
  /** While some are chosen, the others are pale. */
  aktif?: readonly string[];
  tinggi?: number;
}

/** One thin bar, split by the shares of its parts. Its legend, which says the same in words, is the caller's. */
export function BatangTumpuk({ bagian, total, aktif = [], tinggi = 8 }: BatangTumpukProps) {
  const { abu } = useWarna();
  const semua = total ?? bagian.reduce((jumlah, { nilai }) => jumlah + nilai, 0);
  return (
    <View aria-hidden style={[gaya.batang, { height: tinggi, backgroundColor: abu[100] }]}>
      {bagian.map(({ key, nilai, warna }) => {
        const width = `${semua > 0 ? (nilai / semua) * 100 : 0}%` as const;
        const pudar = aktif.length > 0 && !aktif.includes(key);
        return <View key={key} style={[{ width, backgroundColor: warna }, pudar && gaya.pudar]} />;
      })}
    </View>
  );
}

const gaya = StyleSheet.create({
  batang: { flexDirection: 'row', overflow: 'hidden', borderRadius: radius.full },
  pudar: { opacity: 0.3 },
});
