import { StyleSheet } from 'react-native';

import { Lencana, type LencanaProps } from '@/shared/ui/Chip';

interface Props extends Pick<LencanaProps, 'label' | 'Icon' | 'awal' | 'ujung' | 'aria-label'> {
  tebal?: boolean;
  warna: { teks: string; latar: string; garis: string };
}

/** A small mark of something that is still on the phone. */
export function Pil({ tebal = false, warna, ...isi }: Props) {
  return (
    <Lencana
      {...isi}
      accessible={isi['aria-label'] !== undefined}
      warna={warna.teks}
      style={[gaya.pil, { backgroundColor: warna.latar, borderColor: warna.garis }]}
      gayaLabel={tebal && gaya.tebal}
    />
  );
}

const gaya = StyleSheet.create({ pil: { borderWidth: 1 }, tebal: { fontWeight: '700' } });
