import type { LucideIcon } from 'lucide-react-native';
import CircleAlert from 'lucide-react-native/icons/circle-alert';
import CircleCheck from 'lucide-react-native/icons/circle-check';
import CloudUpload from 'lucide-react-native/icons/cloud-upload';
import WifiOff from 'lucide-react-native/icons/wifi-off';
import { StyleSheet, View } from 'react-native';

import { buatGaya } from '@/shared/ui/gaya';
import type { Palet } from '@/shared/ui/palet';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';

import type { Keadaan } from '../aturan';
import { Kartu } from './Kartu';

const RUPA: Record<Keadaan['jenis'], { Ikon: LucideIcon; warna: (palet: Palet) => string }> = {
  beres: { Ikon: CircleCheck, warna: (palet) => palet.ok },
  menunggu: { Ikon: CloudUpload, warna: (palet) => palet.pending },
  gagal: { Ikon: CircleAlert, warna: (palet) => palet.bahaya },
  'tanpa-sinyal': { Ikon: WifiOff, warna: (palet) => palet.netral },
};

export function KartuKeadaan({ jenis, judul, keterangan }: Keadaan) {
  const palet = useWarna();
  const gaya = gayaKartu(palet);
  const { Ikon, warna } = RUPA[jenis];
  return (
    <Kartu>
      <Ikon size={24} color={warna(palet)} />
      <View style={gaya.teks}>
        <Text style={gaya.judul}>{judul}</Text>
        <Text style={gaya.keterangan}>{keterangan}</Text>
      </View>
    </Kartu>
  );
}

const gayaKartu = buatGaya((palet) =>
  StyleSheet.create({
    teks: { flex: 1, gap: 4 },
    judul: { fontSize: 16, lineHeight: 22, fontWeight: '600', color: palet.teks },
    keterangan: { fontSize: 14, lineHeight: 20, color: palet.sekunderLembut },
  }),
);
