import ChevronRight from 'lucide-react-native/icons/chevron-right';
import CloudUpload from 'lucide-react-native/icons/cloud-upload';
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';

import { KotakPesan } from '@/shared/ui/KotakPesan';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { useBukaSekali } from '@/shared/ui/use-buka-sekali';
import { gabungTeks } from '@/shared/util/teks';

import { hitungKirim, type BacaanKirim } from '../../aturan/status-kirim';
import { useFotoMenungguInspeksi } from '../../data/status-kirim';
import type { SesiInspeksi } from '../../rekaman';

interface KeadaanKirimProps {
  sesi: SesiInspeksi;
  kirim: BacaanKirim;
}

/** What of the session has yet to reach the server, and what the server has refused. */
export const KeadaanKirim = memo(function KeadaanKirim({ sesi, kirim }: KeadaanKirimProps) {
  const { biru, pendingTeks } = useWarna();
  const buka = useBukaSekali();
  const foto = useFotoMenungguInspeksi();
  const { menunggu, ditolak } = hitungKirim(kirim, sesi);
  const tertunda = gabungTeks(' dan ', [menunggu > 0 && `${menunggu} hasil`, foto > 0 && `${foto} foto`]);
  return (
    <>
      {/*
       * The line keeps its place while nothing waits, or each save would push the tabs below it down and up again. The last
       * result may arrive as the screen closes, hence `collapsable`, see `BadanForm`.
       */}
      <View collapsable={false} style={[gaya.baris, !tertunda && gaya.kosong]} aria-hidden={!tertunda}>
        <CloudUpload size={14} color={biru[700]} />
        <Text variant="keterangan" style={{ color: biru[700] }}>
          {tertunda ? `${tertunda} menunggu kirim` : ' '}
        </Text>
      </View>
      {ditolak > 0 && (
        <Sentuh onPress={() => buka('/sync-status')}>
          <KotakPesan
            nada="pending"
            pesan={`${ditolak} kiriman sesi ini ditolak server. Ketuk untuk melihat alasannya.`}
            ujung={<ChevronRight size={16} color={pendingTeks} />}
          />
        </Sentuh>
      )}
    </>
  );
});

const gaya = StyleSheet.create({
  baris: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  kosong: { opacity: 0 },
});
