import { StyleSheet, View } from 'react-native';

import { KartuDetail } from '@/components/detail/KartuDetail';
import { useBukaFoto } from '@/components/detail/LayarDetail';
import { CompactLine, LEKUK_BARIS, teksHitungan } from '@/components/laporan/detail/KartuRincian';
import { UbinKecil } from '@/components/laporan/detail/PhotoGrid';
import {
  MUNGKIN_MENYUSUL,
  mungkinMenyusul,
  useFotoDitunggu,
  useTungguFoto,
} from '@/components/laporan/detail/use-tunggu-foto';
import { useAuth } from '@/shared/auth/store';
import { usePendingFotoMap } from '@/shared/foto-queue/hooks';
import type { GarduPemeliharaanEviden } from '@/shared/schemas/pemeliharaan-gardu';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';

import { JENIS_FOTO, type DetailPemeliharaan } from '../data';
import { fotoEviden } from '../foto';

interface KartuEvidenProps {
  laporan: Pick<DetailPemeliharaan['laporan'], 'id' | 'status' | 'createdBy'>;
  eviden: readonly GarduPemeliharaanEviden[];
}

/** A report's evidence rows. A photo opens among those of its own row. */
export function KartuEviden({ laporan, eviden }: KartuEvidenProps) {
  const { id } = laporan;
  const bukaFoto = useBukaFoto();
  const userId = useAuth(({ user }) => user?.id);
  const antre = usePendingFotoMap(JENIS_FOTO, id);
  const ditunggu = useFotoDitunggu() && mungkinMenyusul(laporan, userId);
  const fotoBaris = eviden.map((baris) => fotoEviden(id, baris, antre));
  useTungguFoto(ditunggu && fotoBaris.some(({ length }) => length === 0));
  return (
    <KartuDetail judul="Eviden" keterangan={teksHitungan(eviden.length, 'jenis eviden')}>
      {eviden.map((baris, ke) => {
        const foto = fotoBaris[ke]!;
        return (
          <View key={baris.id} style={gaya.baris}>
            <CompactLine no={ke + 1} text={baris.jenis || '—'} qty={teksHitungan(foto.length, 'foto')} />
            {foto.length > 0 && (
              <View style={[gaya.menjorok, gaya.deret]}>
                {foto.map(({ kecil, label, meta }, nomor) => (
                  <UbinKecil
                    key={nomor}
                    uri={kecil}
                    label={`${label}, ${meta}`}
                    style={gaya.ubin}
                    onPress={() => bukaFoto(foto, nomor)}
                  />
                ))}
              </View>
            )}
            {foto.length === 0 && ditunggu && (
              <Text variant="keterangan" style={gaya.menjorok}>{`Foto ${MUNGKIN_MENYUSUL}`}</Text>
            )}
            {baris.keterangan ? (
              <Text variant="keterangan" numberOfLines={2} style={gaya.menjorok}>
                {baris.keterangan}
              </Text>
            ) : null}
          </View>
        );
      })}
    </KartuDetail>
  );
}

const gaya = StyleSheet.create({
  baris: { gap: spacing.sm },
  menjorok: { marginLeft: LEKUK_BARIS },
  deret: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  ubin: { width: 56 },
});
