import type { Href } from 'expo-router';
import ArrowLeft from 'lucide-react-native/icons/arrow-left';
import type { ReactNode } from 'react';
import { StyleSheet, View, type ColorValue } from 'react-native';

import { useSkalaHuruf } from '../huruf';
import { Sentuh } from '../Sentuh';
import { useWarna } from '../tema';
import { Text } from '../Text';
import { spacing } from '../token';
import { goBack } from './go-back';
import { TINGGI_BILAH } from './tinggi';

interface Props {
  judul: string;
  subjudul?: ReactNode;
  /** Instead of title and subtitle. */
  judulKustom?: ReactNode;
  /** At the right end. */
  aksi?: ReactNode;
  /** Instead of the back button. */
  kiri?: ReactNode;
  warna?: ColorValue;
  tanpaKembali?: boolean;
  onKembali?: () => void;
  /** Where "back" leads when no screen came before this one. */
  kembaliKe?: Href;
  /** What the back button is called, for whoever can't see it. */
  labelKembali?: string;
}

/** How small a long title gets before it is cut short. One in enlarged letters becomes as small as any other. */
const SKALA_TERKECIL = 0.85;

export function LayarHeader(props: Props) {
  const { teks } = useWarna();
  const skalaTerkecil = SKALA_TERKECIL / useSkalaHuruf();
  const {
    judul,
    subjudul,
    judulKustom,
    aksi,
    kiri,
    warna = teks,
    tanpaKembali,
    onKembali,
    kembaliKe,
    labelKembali,
  } = props;
  const kembali = () => (onKembali ? onKembali() : goBack(kembaliKe));
  return (
    <View style={gaya.baris}>
      {kiri ?? (tanpaKembali ? null : <TombolKembali label={labelKembali} warna={warna} onPress={kembali} />)}
      <View style={gaya.tengah}>
        {judulKustom ?? (
          <>
            <Text
              role="heading"
              numberOfLines={1}
              adjustsFontSizeToFit
              minimumFontScale={skalaTerkecil}
              style={[gaya.judul, { color: warna }]}
            >
              {judul}
            </Text>
            {typeof subjudul === 'string' ? <Subjudul teks={subjudul} /> : subjudul}
          </>
        )}
      </View>
      {aksi}
    </View>
  );
}

function Subjudul({ teks }: { teks: string }) {
  const { redup } = useWarna();
  if (teks === '') return null;
  return (
    <Text numberOfLines={1} style={[gaya.subjudul, { color: redup }]}>
      {teks}
    </Text>
  );
}

interface TombolKembaliProps {
  label?: string;
  warna: ColorValue;
  onPress: () => void;
}

function TombolKembali({ label = 'Kembali', warna, onPress }: TombolKembaliProps) {
  return (
    <Sentuh aria-label={label} onPress={onPress} style={gaya.kembali}>
      <ArrowLeft size={22} strokeWidth={2.2} color={warna} />
    </Sentuh>
  );
}

const gaya = StyleSheet.create({
  baris: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.lg,
    minHeight: TINGGI_BILAH,
    paddingHorizontal: spacing.xl,
  },
  tengah: { flex: 1 },
  judul: { fontSize: 17, fontWeight: '700' },
  subjudul: { fontSize: 11.5 },
  // Takes touches well beyond the arrow, but only the arrow's room in the row. A browser knows no `hitSlop`.
  kembali: { width: 48, height: 48, margin: -13, alignItems: 'center', justifyContent: 'center' },
});
