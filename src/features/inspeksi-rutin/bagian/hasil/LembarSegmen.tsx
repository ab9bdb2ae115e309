import { StyleSheet, View } from 'react-native';

import { KisiData, SelData } from '@/components/detail/KartuDetail';
import type { JtmLine } from '@/features/aset-jtm/rekaman';
import { BottomSheet } from '@/shared/ui/sheet/BottomSheet';
import { SheetScrollView } from '@/shared/ui/sheet/SheetScrollView';
import { useIsiTerakhir } from '@/shared/ui/sheet/use-isi-terakhir';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';
import { gabungTeks, toProperCase } from '@/shared/util/teks';

import { kelompokkanPerSegmen } from '../../aturan/kelompok';
import { infoGaris } from '../../aturan/peta';
import { kunciSegmenGaris } from '../../aturan/segmen';
import { tempatHasil } from '../../aturan/teks-hasil';
import type { HasilInspeksi } from '../../rekaman';
import { KartuHasil } from './KartuHasil';

interface IsiSegmenProps {
  line: JtmLine;
  /** All results of the session. */
  hasil: readonly HasilInspeksi[];
  onBukaHasil: (hasil: HasilInspeksi) => void;
}

interface LembarSegmenProps extends Omit<IsiSegmenProps, 'line'> {
  /** Without a line the sheet is closed. */
  line: JtmLine | null;
  onClose: () => void;
}

/** One line of the map: what it is, and what the session has found on it. */
export function LembarSegmen({ line, onClose, ...isi }: LembarSegmenProps) {
  const tampil = useIsiTerakhir(line);
  return (
    <BottomSheet visible={line !== null} onClose={onClose} dragToClose="anywhere">
      {tampil && <IsiSegmen line={tampil} {...isi} />}
    </BottomSheet>
  );
}

function IsiSegmen({ line, hasil, onBukaHasil }: IsiSegmenProps) {
  const { garis } = useWarna();
  const kunci = kunciSegmenGaris(line);
  const kelompok = kelompokkanPerSegmen(hasil, { terbaruDulu: true }).find((satu) => satu.kunci === kunci);
  const milik = kelompok?.hasil ?? [];
  const info = infoGaris(line).filter(({ label }) => label !== 'Penyulang' && label !== 'Zona');
  return (
    <SheetScrollView contentContainerStyle={gaya.isi}>
      <StatusSegmen hasil={milik} />
      <View>
        <Text variant="judul" role="heading">
          {line.segmen || line.penyulang || 'Segmen'}
        </Text>
        <Text variant="keterangan">{tempatHasil(toProperCase(line.penyulang), line.zona)}</Text>
      </View>
      <KisiData>
        {info.map(({ label, value }) => (
          <SelData key={label} label={label} nilai={value} />
        ))}
      </KisiData>
      {milik.length > 0 ? (
        <View style={[gaya.kotak, { borderColor: garis }]}>
          {milik.map((h, ke) => (
            <KartuHasil key={h.id} h={h} pertama={ke === 0} onBuka={onBukaHasil} />
          ))}
        </View>
      ) : (
        <Text variant="keterangan">Belum ada hasil di segmen ini pada sesi ini.</Text>
      )}
    </SheetScrollView>
  );
}

function StatusSegmen({ hasil }: Pick<IsiSegmenProps, 'hasil'>) {
  const { slate, bahaya, hijau } = useWarna();
  const temuan = hasil.filter(({ kondisi }) => kondisi === 'TEMUAN').length;
  const color = hasil.length === 0 ? slate[600] : temuan > 0 ? bahaya : hijau[700];
  const teks = gabungTeks(' · ', ['Disusuri', `${hasil.length} hasil`, temuan > 0 && `${temuan} temuan`]);
  return (
    <Text variant="label" style={[gaya.tebal, { color }]}>
      {hasil.length === 0 ? 'Belum disusuri' : teks}
    </Text>
  );
}

const gaya = StyleSheet.create({
  isi: { gap: spacing.lg, paddingHorizontal: spacing.xl },
  tebal: { fontWeight: '700' },
  kotak: { overflow: 'hidden', borderWidth: 1, borderRadius: radius.lg },
});
