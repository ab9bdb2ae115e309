import Bell from 'lucide-react-native/icons/bell';
import { StyleSheet, View } from 'react-native';

import { Hitungan } from '@/shared/ui/Hitungan';
import { warnaTransparan } from '@/shared/ui/kontras';
import { useWarna } from '@/shared/ui/tema';
import { TombolIkon, type TombolIkonProps } from '@/shared/ui/Tombol';

export const SISI_TOMBOL_BILAH = 32;

/** A round button of a bar that floats at the top of a first screen. */
export function TombolBilah(tombol: Pick<TombolIkonProps, 'Icon' | 'label' | 'onPress'>) {
  const { aksen, gelap } = useWarna();
  const backgroundColor = warnaTransparan(aksen, gelap ? 0.16 : 0.1);
  return <TombolIkon {...tombol} nada="aksen" sisi={SISI_TOMBOL_BILAH} ukuranIkon={16} style={{ backgroundColor }} />;
}

/** The bell, with the number of unread notices on its corner. */
export function TombolNotifikasi({ jumlah, onPress }: { jumlah: number; onPress: () => void }) {
  const label = jumlah > 0 ? `Notifikasi, ${jumlah} belum dibaca` : 'Notifikasi';
  return (
    <View>
      <TombolBilah Icon={Bell} label={label} onPress={onPress} />
      <Hitungan jumlah={jumlah} style={gaya.hitungan} />
    </View>
  );
}

const gaya = StyleSheet.create({
  hitungan: { position: 'absolute', top: -4, right: -4 },
});
