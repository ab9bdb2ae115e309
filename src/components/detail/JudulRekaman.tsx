import { StyleSheet, View } from 'react-native';

import { teksBerwarnaTema } from '@/shared/ui/kontras';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { fontSize } from '@/shared/ui/token';

interface JudulRekamanProps {
  /** Empty until the record has come. */
  judul: string | null | undefined;
  /** Stands in the title's place until then. */
  sementara: string;
  /** Stands behind the title, in brackets. */
  imbuhan?: string | null;
  status?: string | null;
  /** May come from outside the palette. */
  warnaStatus?: string;
  keterangan?: string | null;
}

/** What the header of a detail says of its record, in the place of a title: its name, and under it status and place. */
export function JudulRekaman({ judul, sementara, imbuhan, status, warnaStatus, keterangan }: JudulRekamanProps) {
  const { gelap } = useWarna();
  return (
    <View>
      <Text role="heading" warna={judul ? 'teks' : 'petunjuk'} numberOfLines={1} style={gaya.judul}>
        {judul || sementara}
        {imbuhan ? <Text warna="redup" style={gaya.imbuhan}>{` (${imbuhan})`}</Text> : null}
      </Text>
      {status || keterangan ? (
        <Text warna="redup" numberOfLines={1} style={gaya.keterangan}>
          {status ? (
            <Text style={[gaya.status, warnaStatus !== undefined && { color: teksBerwarnaTema(warnaStatus, gelap) }]}>
              {status}
            </Text>
          ) : null}
          {status && keterangan ? ' · ' : ''}
          {keterangan}
        </Text>
      ) : null}
    </View>
  );
}

const gaya = StyleSheet.create({
  judul: { fontSize: fontSize.heading, lineHeight: 22, fontWeight: '700' },
  imbuhan: { fontWeight: '600' },
  keterangan: { fontSize: fontSize.hint, lineHeight: 16 },
  status: { fontWeight: '700' },
});
