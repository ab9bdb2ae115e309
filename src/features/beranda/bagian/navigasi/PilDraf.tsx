import ChevronRight from 'lucide-react-native/icons/chevron-right';
import FilePenLine from 'lucide-react-native/icons/file-pen-line';
import { StyleSheet, View } from 'react-native';

import { GlassBg, GlassEdge, RADIUS_MENGAMBANG } from '@/shared/ui/kaca';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';

import { BAYANGAN_BILAH, warnaBeranda } from '../../warna';

/** The pill's height, including the space above it. */
export const TINGGI_PIL = 50;

/** Reminds the user of saved drafts, because drafts are never sent automatically. */
export function PilDraf({ jumlah, bottom, onPress }: { jumlah: number; bottom: number; onPress: () => void }) {
  const palet = useWarna();
  return (
    <View style={[gaya.baris, { bottom }]}>
      <GlassBg radius={RADIUS_MENGAMBANG} />
      <GlassEdge radius={RADIUS_MENGAMBANG} />
      <Sentuh aria-label={`${jumlah} draf belum dikirim, lihat`} onPress={onPress} style={gaya.pil}>
        <FilePenLine size={15} color={warnaBeranda(palet).draf} />
        <Text variant="label" numberOfLines={1} style={gaya.jumlah}>
          {jumlah} draf
          <Text warna="sekunderLembut" style={gaya.lanjutan}>
            {' '}
            belum dikirim
          </Text>
        </Text>
        <ChevronRight size={15} color={palet.redup} />
      </Sentuh>
    </View>
  );
}

const gaya = StyleSheet.create({
  baris: { position: 'absolute', left: 12, right: 12, borderRadius: RADIUS_MENGAMBANG, boxShadow: BAYANGAN_BILAH },
  pil: { height: 40, flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 6 },
  jumlah: { flexShrink: 1, fontWeight: '700' },
  lanjutan: { fontWeight: '500' },
});
