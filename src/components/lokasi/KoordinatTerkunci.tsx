import Lock from 'lucide-react-native/icons/lock';
import MapPin from 'lucide-react-native/icons/map-pin';
import { StyleSheet, View } from 'react-native';

import { buatGaya } from '@/shared/ui/gaya';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius } from '@/shared/ui/token';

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
  const palet = useWarna();
  const gaya = gayaBaris(palet);
  const titik = `${tampil(latitude)}, ${tampil(longitude)}`;
  return (
    <View accessible aria-label={`Koordinat${terkunci ? ' terkunci' : ''} ${titik}. ${sumber}`} style={gaya.baris}>
      <View style={gaya.lencana}>
        <MapPin size={17} color={palet.aksen} />
      </View>
      <View style={gaya.teks}>
        <Text selectable numberOfLines={1} style={gaya.titik}>
          {titik}
        </Text>
        <View style={gaya.asal}>
          <Text style={gaya.sumber}>{sumber}</Text>
          {terkunci && (
            <View style={gaya.pil}>
              <Lock size={11} strokeWidth={2.4} color={palet.sekunder} />
              <Text style={gaya.labelPil}>Terkunci</Text>
            </View>
          )}
        </View>
      </View>
    </View>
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
      borderWidth: 1,
      borderRadius: 12,
      borderColor: palet.garis,
      backgroundColor: palet.permukaanMuda,
    },
    lencana: {
      width: 32,
      height: 32,
      alignItems: 'center',
      justifyContent: 'center',
      borderRadius: 9,
      backgroundColor: palet.aksenTint,
    },
    teks: { flex: 1, gap: 2 },
    titik: { fontSize: 14, fontWeight: '700', fontVariant: ['tabular-nums'], color: palet.teks },
    asal: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 8 },
    sumber: { flexShrink: 1, fontSize: 11.5, color: palet.redup },
    pil: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: 4,
      paddingHorizontal: 8,
      paddingVertical: 2,
      borderRadius: radius.pill,
      backgroundColor: palet.abu[200],
    },
    labelPil: { fontSize: 11, fontWeight: '600', color: palet.sekunder },
  }),
);
