import TriangleAlert from 'lucide-react-native/icons/triangle-alert';
import X from 'lucide-react-native/icons/x';
import { StyleSheet, View } from 'react-native';

import { KolomTeks, type KolomTeksProps } from '@/components/form/KolomTeks';
import { PickerModal, type PickerModalProps } from '@/components/form/PickerModal';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { Tombol, type TombolProps } from '@/shared/ui/Tombol';

import type { Editor } from '../../editor/keadaan';
import { denganNilai } from '../../editor/opsi';

export function Peringatan({ teks, merah = false }: { teks: string; merah?: boolean }) {
  const { bahaya, kuning } = useWarna();
  const color = merah ? bahaya : kuning[700];
  const Icon = merah ? X : TriangleAlert;
  return (
    <View style={gaya.peringatan}>
      <View style={gaya.ikon}>
        <Icon size={14} color={color} />
      </View>
      <Text variant="label" style={[gaya.teks, { color }]}>
        {teks}
      </Text>
    </View>
  );
}

/** A button that looks like a link. */
export function Tautan({ style, ...tombol }: TombolProps) {
  return <Tombol rupa="polos" ukuran="kecil" style={[gaya.tautan, style]} {...tombol} />;
}

/** An input in the panel. It raises the panel when it is tapped, so that the keyboard doesn't cover it. */
export function KolomPanel({ editor, ...masukan }: KolomTeksProps & { editor: Editor }) {
  return <KolomTeks {...masukan} onFocus={() => editor.ubah({ snap: 'penuh' })} />;
}

/** A picker that offers its current value too, where its list lacks it. */
export function Pilih({ options, value, ...picker }: PickerModalProps & { value: string }) {
  return <PickerModal {...picker} value={value} options={denganNilai(options, value)} />;
}

const gaya = StyleSheet.create({
  peringatan: { flexDirection: 'row', gap: spacing.sm },
  ikon: { paddingTop: 2 },
  teks: { flex: 1, fontWeight: '500' },
  tautan: { paddingHorizontal: 0 },
});
