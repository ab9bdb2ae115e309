import ChevronRight from 'lucide-react-native/icons/chevron-right';
import { StyleSheet, View } from 'react-native';

import { STATUS_TEMUAN_COLOR } from '@/shared/schemas/warna';
import { Lencana } from '@/shared/ui/Chip';
import { teksBerwarnaTema, warnaTransparan } from '@/shared/ui/kontras';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { fontSize, spacing } from '@/shared/ui/token';
import { fmtTetap } from '@/shared/util/angka';

import type { BebanPengukuran } from '../../aturan/pengukuran';
import { WARNA_BEBAN_AMAN } from '../../warna';
import { TeksBerwarna } from '../TeksBerwarna';
import { TandaWaktu } from './waktu';

const BEBAN_TINGGI_PERSEN = 80;

/** One report in a substation's list of measurements. */
export function PengukuranRow({ beban, onPress }: { beban: BebanPengukuran; onPress: () => void }) {
  const palet = useWarna();
  const { idLaporan, status, waktu, iPeak, pctLoad, tanggal } = beban;
  const warnaStatus = STATUS_TEMUAN_COLOR[status] ?? palet.pudar;
  return (
    <Sentuh onPress={onPress} style={[gaya.baris, { borderTopColor: palet.garisHalus }]}>
      <View style={gaya.isi}>
        <View style={gaya.lajur}>
          <Text variant="label" numberOfLines={1} style={gaya.nomor}>
            {idLaporan}
          </Text>
          <Lencana
            label={status}
            warna={teksBerwarnaTema(warnaStatus, palet.gelap)}
            gayaLabel={gaya.status}
            style={{ backgroundColor: warnaTransparan(warnaStatus, 0.125) }}
          />
        </View>
        <View style={[gaya.lajur, gaya.melipat]}>
          {waktu && <TandaWaktu waktu={waktu} />}
          <Text variant="keterangan" warna="sekunder">{`${fmtTetap(iPeak)} A`}</Text>
          {pctLoad !== null && (
            <TeksBerwarna variant="label" color={pctLoad > BEBAN_TINGGI_PERSEN ? palet.bahaya : WARNA_BEBAN_AMAN}>
              {`${fmtTetap(pctLoad, 0)}%`}
            </TeksBerwarna>
          )}
          {tanggal ? <Text variant="keterangan">{`· ${tanggal}`}</Text> : null}
        </View>
      </View>
      <ChevronRight size={16} color={palet.pudar} />
    </Sentuh>
  );
}

const gaya = StyleSheet.create({
  baris: { flexDirection: 'row', alignItems: 'center', paddingTop: 10, borderTopWidth: 1 },
  isi: { flex: 1, gap: 2 },
  lajur: { flexDirection: 'row', alignItems: 'center', columnGap: spacing.md },
  melipat: { flexWrap: 'wrap' },
  nomor: { flexShrink: 1, fontWeight: '700' },
  status: { fontSize: fontSize.badge, lineHeight: 14, fontWeight: '700' },
});
