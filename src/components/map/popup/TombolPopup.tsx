import { StyleSheet } from 'react-native';

import { Tombol } from '@/shared/ui/Tombol';

import { useSentuhPopup } from './SentuhPopup';

interface Props {
  label: string;
  latar: string;
  latarTekan?: string;
  teks: string;
  tepi?: string;
  /** Only as wide as its label. Others share what the labels leave of the row. */
  sempit?: boolean;
  onPress: () => void;
}

export function TombolPopup({ label, latar, latarTekan, teks, tepi, sempit, onPress }: Props) {
  return (
    <Tombol
      {...useSentuhPopup()}
      label={label}
      warna={teks}
      onPress={onPress}
      style={[gaya.tombol, !sempit && gaya.melebar, { backgroundColor: latar, borderColor: tepi ?? latar }]}
      gayaDitekan={latarTekan ? { backgroundColor: latarTekan } : undefined}
      gayaLabel={gaya.label}
    />
  );
}

const gaya = StyleSheet.create({
  tombol: { flexShrink: 1, minHeight: 32, paddingHorizontal: 8, borderWidth: 1, borderRadius: 7 },
  melebar: { flexGrow: 1 },
  label: { fontSize: 11, lineHeight: 14 },
});
