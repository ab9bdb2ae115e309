import { StyleSheet, View } from 'react-native';

import type { MapLine } from '../jenis';
import { TombolDetail } from './AksiMarker';
import { barisInfo, statusGaris, TANPA_NAMA } from './isi';
import { KartuPopup } from './KartuPopup';

interface Props {
  garis: MapLine;
  onLinePress?: (id: string) => void;
  onTutup: () => void;
  onUkur: (tinggi: number) => void;
}

export function PopupGaris({ garis, onLinePress, onTutup, onUkur }: Props) {
  return (
    <KartuPopup
      status={statusGaris(garis)}
      judul={garis.title || TANPA_NAMA}
      sub={garis.subtitle}
      info={barisInfo(garis.info)}
      onTutup={onTutup}
      onUkur={onUkur}
    >
      <View style={gaya.baris}>
        <TombolDetail onPress={() => onLinePress?.(garis.id)} />
      </View>
    </KartuPopup>
  );
}

const gaya = StyleSheet.create({ baris: { flexDirection: 'row', marginTop: 10 } });
