import ChevronDown from 'lucide-react-native/icons/chevron-down';
import { useMemo, useState } from 'react';
import { Keyboard, StyleSheet, View } from 'react-native';

import { BingkaiKolom } from '@/shared/ui/BingkaiKolom';
import type { Ikon } from '@/shared/ui/ikon';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';

import { gayaBaris, LabelBaris } from './BarisForm';
import { TandaWajib } from './FormSection';
import { LembarPilih } from './LembarPilih';

interface Pemicu {
  label: string;
  value: string | null;
  placeholder?: string;
  disabled?: boolean;
  variant?: 'default' | 'row' | 'field';
  /** Default look only: a caption above the value. */
  topLabel?: string;
  /** Not in the field look. */
  required?: boolean;
  /** Field look only. */
  icon?: Ikon;
}

export interface PickerModalProps extends Pemicu {
  options: readonly string[];
  /** Shown when there are no options. */
  emptyText?: string;
  /** By default for more than 6 options. */
  searchable?: boolean;
  searchPlaceholder?: string;
  /** By default for more than 12 options. */
  autoFocusSearch?: boolean;
  /** Offered above the list, as far as they are among the options. */
  saran?: readonly string[];
  /** Is also called for the option that is chosen already. */
  onChange: (opsi: string) => void;
}

/** A field whose value is picked from a list in a sheet. */
export function PickerModal(props: PickerModalProps) {
  const { options, emptyText = 'Tidak ada opsi', autoFocusSearch = options.length > 12 } = props;
  const [terbuka, setTerbuka] = useState(false);
  const opsi = useMemo(() => options.map((satu) => ({ key: satu, judul: satu })), [options]);
  const buka = () => {
    Keyboard.dismiss();
    setTerbuka(true);
  };
  return (
    <>
      {props.variant === 'row' ? <PemicuBaris {...props} onPress={buka} /> : <PemicuKotak {...props} onPress={buka} />}
      <LembarPilih
        visible={terbuka}
        onClose={() => setTerbuka(false)}
        maxHeightPct="80%"
        judul={props.label}
        opsi={opsi}
        terpilih={props.value}
        onPilih={props.onChange}
        kosong={emptyText}
        bisaCari={props.searchable}
        placeholderCari={props.searchPlaceholder}
        langsungCari={autoFocusSearch}
        saran={props.saran}
        satuan="opsi"
        takCocok="Tidak ada hasil untuk"
      />
    </>
  );
}

type PemicuProps = Pemicu & { onPress: () => void };

function PemicuBaris({ label, value, placeholder, required, disabled, onPress }: PemicuProps) {
  const palet = useWarna();
  const gaya = gayaBaris(palet);
  return (
    <Sentuh disabled={disabled} gayaMati={gaya.mati} onPress={onPress} style={gaya.baris}>
      <LabelBaris label={label} required={required} />
      <Text numberOfLines={1} style={[gaya.nilai, !value && gaya.kosong]}>
        {value || placeholder || 'Pilih'}
      </Text>
      <ChevronDown size={16} color={palet.slate[400]} />
    </Sentuh>
  );
}

function PemicuKotak(props: PemicuProps) {
  const { label, value, placeholder, required, disabled, variant, topLabel, icon, onPress } = props;
  const palet = useWarna();
  const kolom = variant === 'field';
  const judul = kolom ? undefined : topLabel;
  const kosong = placeholder ?? (kolom ? label : judul ? '' : 'Pilih...');
  return (
    <BingkaiKolom
      aria-label={kolom ? label : undefined}
      aria-valuetext={kolom && value ? value : undefined}
      Icon={kolom ? icon : undefined}
      disabled={disabled}
      onPress={onPress}
      ujung={<ChevronDown size={16} color={palet.pudar} />}
    >
      <View style={gaya.isi}>
        {judul ? (
          <Text variant="rubrik" warna={disabled ? 'pudar' : 'redup'} style={gaya.judul}>
            {judul.toUpperCase()}
            {required && <TandaWajib />}
          </Text>
        ) : null}
        <Text
          variant="isi"
          warna={value ? 'teks' : 'pudar'}
          numberOfLines={1}
          style={value ? gaya.terisi : gaya.kosong}
        >
          {value || kosong}
        </Text>
      </View>
    </BingkaiKolom>
  );
}

const gaya = StyleSheet.create({
  isi: { flex: 1, paddingVertical: 4 },
  judul: { fontSize: 10, letterSpacing: 0.3 },
  terisi: { fontWeight: '500' },
  kosong: { minHeight: 20 },
});
