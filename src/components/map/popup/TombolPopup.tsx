import { StyleSheet, View } from 'react-native';

import { Text } from '@/shared/ui/Text';

import { Sentuh } from './Sentuh';

interface Props {
  label: string;
  latar: string;
  latarTekan?: string;
  redupTekan?: boolean;
  teks: string;
  tepi?: string;
  /** Only as wide as its label. Others share the row equally. */
  sempit?: boolean;
  onPress: () => void;
}

export function TombolPopup({ label, latar, latarTekan, redupTekan, teks, tepi, sempit, onPress }: Props) {
  return (
    <Sentuh role="button" onPress={onPress} style={[gaya.tombol, !sempit && gaya.bagiRata]}>
      {({ pressed }) => (
        <View
          style={[
            gaya.bidang,
            sempit && gaya.sempit,
            { backgroundColor: (pressed && latarTekan) || latar },
            tepi !== undefined && { borderWidth: 1, borderColor: tepi },
            pressed && redupTekan && gaya.redup,
          ]}
        >
          <Text numberOfLines={1} adjustsFontSizeToFit minimumFontScale={0.75} style={[gaya.label, { color: teks }]}>
            {label}
          </Text>
        </View>
      )}
    </Sentuh>
  );
}

const gaya = StyleSheet.create({
  // Takes touches above the button, too, but only the button's room in the card. A browser knows no `hitSlop`.
  tombol: { paddingTop: 14, marginTop: -14 },
  bagiRata: { flex: 1, minWidth: 0 },
  bidang: { flexGrow: 1, justifyContent: 'center', paddingVertical: 8, paddingHorizontal: 4, borderRadius: 7 },
  sempit: { paddingHorizontal: 10 },
  redup: { opacity: 0.85 },
  label: { fontSize: 11, lineHeight: 14, fontWeight: '700', textAlign: 'center' },
});
