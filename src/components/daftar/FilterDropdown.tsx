import { FlashList } from '@shopify/flash-list';
import Check from 'lucide-react-native/icons/check';
import ChevronDown from 'lucide-react-native/icons/chevron-down';
import X from 'lucide-react-native/icons/x';
import { StyleSheet, View } from 'react-native';

import type { OpsiRekap } from '@/shared/dashboard/rekap-filter';
import { buatGaya } from '@/shared/ui/gaya';
import { teksDiSolid } from '@/shared/ui/kontras';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { Titik } from '@/shared/ui/Titik';
import { radius, spacing, TARGET_SENTUH } from '@/shared/ui/token';
import { TombolIkon } from '@/shared/ui/Tombol';
import { fmtAngka } from '@/shared/util/angka';

import { BARIS_BERUBAH } from './baris-berubah';

export interface OpsiDropdown extends OpsiRekap {
  /** A dot before the label. */
  warna?: string;
}

interface Props {
  title: string;
  accent: string;
  options: readonly OpsiDropdown[];
  /** May hold keys that are no longer among the options. Only the clear button removes those. */
  selected: readonly string[];
  onToggle: (key: string) => void;
  onClear: () => void;
  open: boolean;
  onToggleOpen: () => void;
  formatLabel?: (key: string) => string;
  /** What stands there while nothing is chosen. */
  semua?: string;
  labelHapus?: string;
  tinggiMaks?: number;
}

const apaAdanya = (key: string) => key;

function teksPilihan({ options, selected, formatLabel = apaAdanya, semua = 'Semua' }: Props): string {
  const [pertama] = selected;
  if (pertama === undefined) return options.length > 0 ? semua : 'Tidak ada opsi';
  return selected.length === 1 ? formatLabel(pertama) : `${selected.length} dipilih`;
}

/** One dimension of a filter sheet, in which several values can be chosen. */
export function FilterDropdown(props: Props) {
  const {
    title,
    accent,
    options,
    selected,
    onToggle,
    onClear,
    open,
    onToggleOpen,
    formatLabel = apaAdanya,
    labelHapus = `Hapus pilihan ${title}`,
    tinggiMaks = 260,
  } = props;
  const palet = useWarna();
  const gaya = gayaDropdown(palet);
  const memilih = selected.length > 0;
  const mati = !memilih && options.length === 0;
  return (
    <View style={[gaya.bingkai, open && { borderColor: accent }]}>
      <View style={gaya.kepala}>
        <Sentuh
          aria-expanded={open}
          disabled={mati}
          gayaMati={gaya.pembuka}
          onPress={onToggleOpen}
          style={gaya.pembuka}
        >
          <View style={[gaya.penuh, memilih && gaya.sebelumHapus]}>
            <Text variant="rubrik" style={memilih && { color: accent }}>
              {title.toUpperCase()}
            </Text>
            <Text
              variant="isi"
              warna={memilih ? 'teks' : mati ? 'pudar' : 'redup'}
              numberOfLines={1}
              style={memilih && gaya.tebal}
            >
              {teksPilihan(props)}
            </Text>
          </View>
          <ChevronDown size={18} color={mati ? palet.kontrol : palet.redup} style={open && gaya.terbalik} />
        </Sentuh>
        {memilih && (
          <TombolIkon
            Icon={X}
            label={labelHapus}
            rupa="lembut"
            sisi={28}
            ukuranIkon={14}
            style={gaya.hapus}
            onPress={onClear}
          />
        )}
      </View>
      {open && options.length > 0 && (
        // A register has thousands of segments, so only the options in view are drawn.
        <View style={[gaya.daftar, { height: Math.min(tinggiMaks, options.length * TARGET_SENTUH + 1) }]}>
          <FlashList
            data={options}
            keyExtractor={({ key }) => key}
            nestedScrollEnabled
            keyboardShouldPersistTaps="handled"
            {...BARIS_BERUBAH}
            renderItem={({ item: { key, count, warna } }) => (
              <Opsi
                warna={warna}
                label={formatLabel(key)}
                jumlah={count}
                isi={selected.includes(key) ? accent : null}
                onPress={() => onToggle(key)}
              />
            )}
          />
        </View>
      )}
    </View>
  );
}

/** `isi` is the colour of the check box while the option is chosen. */
function Opsi(props: { label: string; jumlah: number; warna?: string; isi: string | null; onPress: () => void }) {
  const { label, jumlah, warna, isi, onPress } = props;
  const palet = useWarna();
  const gaya = gayaDropdown(palet);
  return (
    <Sentuh role="checkbox" aria-checked={isi !== null} onPress={onPress} style={gaya.opsi}>
      <View style={[gaya.kotak, isi ? { backgroundColor: isi, borderColor: isi } : null]}>
        {isi && <Check size={14} strokeWidth={3} color={teksDiSolid(isi, palet.gelap)} />}
      </View>
      {warna && <Titik warna={warna} />}
      <Text variant="isi" warna={isi ? 'teks' : 'sekunder'} numberOfLines={1} style={[gaya.penuh, !!isi && gaya.tebal]}>
        {label}
      </Text>
      <Text variant="keterangan">{fmtAngka(jumlah)}</Text>
    </Sentuh>
  );
}

const gayaDropdown = buatGaya((palet) => {
  const baris = { flexDirection: 'row', alignItems: 'center', gap: 10, paddingHorizontal: spacing.lg } as const;
  return StyleSheet.create({
    penuh: { flex: 1 },
    tebal: { fontWeight: '700' },
    bingkai: { borderWidth: 1, borderRadius: radius.lg, borderColor: palet.garis, overflow: 'hidden' },
    kepala: { justifyContent: 'center' },
    pembuka: { ...baris, minHeight: 56 },
    terbalik: { transform: [{ rotate: '180deg' }] },
    // The clear button lies over the header, since a button can't stand inside another.
    hapus: { position: 'absolute', right: 44 },
    sebelumHapus: { paddingRight: 36 },
    daftar: { borderTopWidth: 1, borderTopColor: palet.garis },
    opsi: { ...baris, height: TARGET_SENTUH },
    kotak: {
      alignItems: 'center',
      justifyContent: 'center',
      width: 20,
      height: 20,
      borderWidth: 1.5,
      borderRadius: 5,
      borderColor: palet.kontrol,
    },
  });
});
