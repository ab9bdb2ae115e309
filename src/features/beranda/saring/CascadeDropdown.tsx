import Check from 'lucide-react-native/icons/check';
import { StyleSheet, View } from 'react-native';

import { FilterDropdown } from '@/components/daftar/FilterDropdown';
import { Chip } from '@/shared/ui/Chip';
import { buatGaya } from '@/shared/ui/gaya';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { Titik } from '@/shared/ui/Titik';
import { radius, spacing } from '@/shared/ui/token';
import { Tombol } from '@/shared/ui/Tombol';
import { fmtAngka } from '@/shared/util/angka';

import type { LayerFilterOption } from './model';

/** Few short options are shown at once, as chips. */
const MAKS_CHIP = 5;
const MAKS_HURUF_CHIP = 55;

interface CascadeDropdownProps {
  title: string;
  options: readonly LayerFilterOption[];
  /** May hold values that are no longer among the options. */
  selected: readonly string[];
  open: boolean;
  onToggleOpen: () => void;
  onToggle: (value: string) => void;
  onClear: () => void;
}

/** One dimension of a layer's filter. Options that no item has are left out, unless they are chosen. */
export function CascadeDropdown({ options, ...props }: CascadeDropdownProps) {
  const { selected } = props;
  const { aksen } = useWarna();
  const terlihat = options.filter(({ count, value }) => count > 0 || selected.includes(value));
  const huruf = terlihat.reduce((jumlah, { label }) => jumlah + label.length, 0);
  if (terlihat.length > 0 && terlihat.length <= MAKS_CHIP && huruf <= MAKS_HURUF_CHIP) {
    return <DeretChip options={terlihat} {...props} />;
  }
  const label = new Map(options.map((opsi) => [opsi.value, opsi.label]));
  return (
    <FilterDropdown
      accent={aksen}
      options={terlihat.map(({ value, count, color }) => ({ key: value, count, warna: color }))}
      formatLabel={(value) => label.get(value) ?? value}
      semua={`Semua · ${terlihat.length} opsi`}
      labelHapus={`Hapus filter ${props.title}`}
      tinggiMaks={240}
      {...props}
    />
  );
}

type DeretChipProps = Omit<CascadeDropdownProps, 'open' | 'onToggleOpen'>;

function DeretChip({ title, options, selected, onToggle, onClear }: DeretChipProps) {
  const palet = useWarna();
  const gaya = gayaDeret(palet);
  const memilih = selected.length > 0;
  return (
    <View style={gaya.bingkai}>
      <View style={gaya.kepala}>
        <Text variant="rubrik" warna={memilih ? 'aksen' : undefined}>
          {title.toUpperCase()}
        </Text>
        {memilih && (
          <Tombol
            label="Hapus"
            aria-label={`Hapus filter ${title}`}
            rupa="polos"
            ukuran="kecil"
            style={gaya.hapus}
            onPress={onClear}
          />
        )}
      </View>
      <View style={gaya.deret}>
        {options.map(({ value, label, color, count }) => {
          const terpilih = selected.includes(value);
          return (
            <Chip
              key={value}
              role="checkbox"
              aria-checked={terpilih}
              terpilih={terpilih}
              label={label}
              awal={color && <Titik warna={color} />}
              ujung={
                <>
                  <Text variant="keterangan" warna={terpilih ? 'aksen' : undefined}>
                    {fmtAngka(count)}
                  </Text>
                  {terpilih && <Check size={12} strokeWidth={3} color={palet.aksen} />}
                </>
              }
              gayaLabel={terpilih && gaya.tebal}
              style={gaya.chip}
              onPress={() => onToggle(value)}
            />
          );
        })}
      </View>
    </View>
  );
}

const gayaDeret = buatGaya((palet) =>
  StyleSheet.create({
    bingkai: {
      gap: spacing.md,
      padding: spacing.lg,
      borderWidth: 1,
      borderRadius: radius.lg,
      borderColor: palet.garis,
    },
    kepala: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
    hapus: { height: 20, minHeight: 20, paddingHorizontal: 0 },
    deret: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.md },
    chip: { gap: spacing.sm, paddingHorizontal: spacing.lg },
    tebal: { fontWeight: '700' },
  }),
);
