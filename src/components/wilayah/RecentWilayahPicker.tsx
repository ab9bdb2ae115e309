import History from 'lucide-react-native/icons/history';
import X from 'lucide-react-native/icons/x';
import { StyleSheet } from 'react-native';

import { buatGaya } from '@/shared/ui/gaya';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import type { WilayahEntry } from '@/shared/wilayah/wilayah-memory';

import { BagianPintasan, BarisPintasan, DaftarPintasan } from './DaftarPintasan';
import { TombolKecil } from './TombolKecil';

interface RecentWilayahPickerProps {
  /** Newest first. */
  recent: readonly WilayahEntry[];
  /** Which one the form holds now. */
  activeIndex: number | null;
  onPick: (entry: WilayahEntry, index: number) => void;
  onReset?: () => void;
  /** How many are remembered at most. */
  max?: number;
}

export function RecentWilayahPicker({ recent, activeIndex, onPick, onReset, max = 3 }: RecentWilayahPickerProps) {
  const gaya = gayaTerakhir(useWarna());
  const terisi = recent.map((entry, index) => ({ entry, index })).filter(({ entry }) => entry.segmen.trim());
  if (terisi.length === 0) return null;
  return (
    <BagianPintasan
      Ikon={History}
      judul="Terakhir"
      samping={
        <>
          <Text style={gaya.hitungan}>
            {terisi.length}/{max}
          </Text>
          {activeIndex !== null && onReset && <TombolKecil label="Reset" Ikon={X} onPress={onReset} />}
        </>
      }
    >
      <DaftarPintasan>
        {terisi.map(({ entry, index }, urutan) => (
          <BarisPintasan
            key={index}
            wilayah={entry}
            urutan={urutan}
            dipilih={index === activeIndex}
            onPress={() => onPick(entry, index)}
          />
        ))}
      </DaftarPintasan>
    </BagianPintasan>
  );
}

const gayaTerakhir = buatGaya((palet) =>
  StyleSheet.create({
    hitungan: { fontSize: 12, lineHeight: 16, fontVariant: ['tabular-nums'], color: palet.sekunderLembut },
  }),
);
