import Lock from 'lucide-react-native/icons/lock';
import MapPin from 'lucide-react-native/icons/map-pin';
import { StyleSheet, View } from 'react-native';

import { UbinIkon } from '@/shared/ui/BarisItem';
import { Lencana } from '@/shared/ui/Chip';
import { buatGaya } from '@/shared/ui/gaya';
import { Kartu } from '@/shared/ui/Kartu';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';

import { derajatDariTeks, enamDesimal } from './isian-koordinat';

type Nilai = number | string | null | undefined;

interface KoordinatTerkunciProps {
  latitude: Nilai;
  longitude: Nilai;
  /** Where the point came from. */
  sumber?: string;
  terkunci?: boolean;
}

function tampil(nilai: Nilai): string {
  if (nilai === null || nilai === undefined || nilai === '') return '—';
  const derajat = derajatDariTeks(`${nilai}`);
  return derajat === null ? `${nilai}` : enamDesimal(derajat);
}

/** A point that the form may not change. */
export function KoordinatTerkunci({
  latitude,
  longitude,
  sumber = 'Dari titik temuan',
  terkunci = true,
}: KoordinatTerkunciProps) {
  const gaya = gayaBaris(useWarna());
  const titik = `${tampil(latitude)}, ${tampil(longitude)}`;
  return (
    <Kartu accessible aria-label={`Koordinat${terkunci ? ' terkunci' : ''} ${titik}. ${sumber}`} style={gaya.baris}>
      <UbinIkon Icon={MapPin} sisi={32} />
      <View style={gaya.teks}>
        <Text variant="isi" selectable numberOfLines={1} style={gaya.titik}>
          {titik}
        </Text>
        <View style={gaya.asal}>
          <Text variant="keterangan" style={gaya.sumber}>
            {sumber}
          </Text>
          {terkunci && <Lencana Icon={Lock} label="Terkunci" />}
        </View>
      </View>
    </Kartu>
  );
}

const gayaBaris = buatGaya((palet) =>
  StyleSheet.create({
    baris: {
      minHeight: 56,
      flexDirection: 'row',
      alignItems: 'center',
      gap: 10,
      padding: 10,
      borderRadius: 12,
      borderColor: palet.garis,
      backgroundColor: palet.permukaanMuda,
    },
    teks: { flex: 1, gap: 2 },
    titik: { fontWeight: '700', fontVariant: ['tabular-nums'] },
    asal: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 8 },
    sumber: { flexShrink: 1 },
  }),
);
