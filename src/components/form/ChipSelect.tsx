import { StyleSheet, View } from 'react-native';

import { Chip } from '@/shared/ui/Chip';
import { buatGaya } from '@/shared/ui/gaya';
import { useWarna } from '@/shared/ui/tema';
import { radius, spacing } from '@/shared/ui/token';
import { alihDiDaftar } from '@/shared/util/alih';

interface Tampilan<Opsi> {
  options: readonly Opsi[];
  disabled?: boolean;
  compact?: boolean;
  size?: 'md' | 'sm';
  /** The chips share one line equally, instead of wrapping. */
  fullWidth?: boolean;
  renderLabel?: (opsi: Opsi) => string;
}

type ChipSelectProps<Opsi> = Tampilan<Opsi> &
  (
    | { multi?: false; value: string | null; onChange: (opsi: Opsi) => void }
    | { multi: true; value: readonly string[] | null; onChange: (terpilih: string[]) => void }
  );

/** Chips for one choice, or with `multi` for several, which keep the order in which they were tapped. */
export function ChipSelect<Opsi extends string>(props: ChipSelectProps<Opsi>) {
  const { options, disabled, compact, size = 'md', fullWidth, renderLabel } = props;
  const palet = useWarna();
  const gaya = gayaChips(palet);
  const terpilih = props.multi ? (props.value ?? []) : [props.value];

  function ketuk(opsi: Opsi): void {
    if (!props.multi) return props.onChange(opsi);
    props.onChange(alihDiDaftar<string>(props.value ?? [], opsi));
  }

  return (
    <View style={[gaya.deret, compact && gaya.rapat, !fullWidth && gaya.melipat]}>
      {options.map((opsi) => {
        const dipilih = terpilih.includes(opsi);
        return (
          <Chip
            key={opsi}
            label={renderLabel?.(opsi) ?? opsi}
            role={props.multi ? 'checkbox' : 'radio'}
            aria-checked={dipilih}
            terpilih={dipilih}
            warna={dipilih ? palet.teksDiAksen : palet.sekunder}
            disabled={disabled}
            gayaMati={gaya.mati}
            onPress={() => ketuk(opsi)}
            style={[gaya.chip, size === 'sm' && gaya.ramping, fullWidth && gaya.rata, dipilih && gaya.dipilih]}
            gayaLabel={gaya[size]}
          />
        );
      })}
    </View>
  );
}

const gayaChips = buatGaya((palet) =>
  StyleSheet.create({
    deret: { flexDirection: 'row', gap: spacing.sm },
    rapat: { gap: spacing.xs },
    melipat: { flexWrap: 'wrap' },
    // With the gap around it, that is a target of 48 points.
    chip: { minHeight: 44, borderRadius: radius.md },
    ramping: { paddingHorizontal: 10 },
    rata: { flex: 1 },
    dipilih: { borderColor: palet.aksenIsi, backgroundColor: palet.aksenIsi },
    mati: { opacity: 0.5 },
    md: { fontSize: 12, fontWeight: '500' },
    sm: { fontSize: 11, fontWeight: '500' },
  }),
);
