import ChevronDown from 'lucide-react-native/icons/chevron-down';
import { useState } from 'react';
import { Keyboard, StyleSheet, View } from 'react-native';

import { BingkaiKolom } from '@/shared/ui/BingkaiKolom';
import type { Ikon } from '@/shared/ui/ikon';
import { Sentuh } from '@/shared/ui/Sentuh';
import { BottomSheet } from '@/shared/ui/sheet/BottomSheet';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';

import { gayaBaris, LabelBaris } from './BarisForm';
import { DaftarOpsi, type Opsi } from './DaftarOpsi';

interface Pemicu {
  label: string;
  value: string | null;
  placeholder?: string;
  disabled?: boolean;
  variant?: 'default' | 'row' | 'field';
  /** Default look only: a caption above the value. */
  topLabel?: string;
  /** Row look only. */
  required?: boolean;
  /** Field look only. */
  icon?: Ikon;
}

export interface PickerModalProps extends Pemicu, Opsi {
  /** Is also called for the option that is chosen already. */
  onChange: (opsi: string) => void;
}

/** A field whose value is picked from a list in a sheet. */
export function PickerModal(props: PickerModalProps) {
  // Each opening has its own number, so that it starts without a search text.
  const [lembar, setLembar] = useState({ terbuka: false, ke: 0 });
  const tutup = () => setLembar({ ...lembar, terbuka: false });
  const buka = () => {
    Keyboard.dismiss();
    setLembar({ terbuka: true, ke: lembar.ke + 1 });
  };
  const pilih = (opsi: string) => {
    props.onChange(opsi);
    tutup();
  };
  return (
    <>
      {props.variant === 'row' ? <PemicuBaris {...props} onPress={buka} /> : <PemicuKotak {...props} onPress={buka} />}
      <BottomSheet visible={lembar.terbuka} onClose={tutup} maxHeightPct="80%" keyboardAvoidance>
        <DaftarOpsi key={lembar.ke} {...props} onPilih={pilih} onTutup={tutup} />
      </BottomSheet>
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

function PemicuKotak({ label, value, placeholder, disabled, variant, topLabel, icon, onPress }: PemicuProps) {
  const palet = useWarna();
  const kolom = variant === 'field';
  const judul = kolom ? undefined : topLabel;
  const kosong = placeholder ?? (kolom ? label : judul ? '' : 'Pilih...');
  return (
    <BingkaiKolom
      aria-label={kolom ? label : undefined}
      Icon={kolom ? icon : undefined}
      disabled={disabled}
      onPress={onPress}
      ujung={<ChevronDown size={16} color={palet.pudar} />}
    >
      <View style={gaya.isi}>
        {judul ? (
          <Text variant="rubrik" warna={disabled ? 'pudar' : 'redup'} style={gaya.judul}>
            {judul.toUpperCase()}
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
