import { StyleSheet, View } from 'react-native';

import { KartuDetail } from '@/components/detail/KartuDetail';
import { useBukaFoto } from '@/components/detail/LayarDetail';
import { CompactLine, LEKUK_BARIS, teksHitungan } from '@/components/laporan/detail/KartuRincian';
import { UbinKecil } from '@/components/laporan/detail/PhotoGrid';
import { usePendingFotoMap } from '@/shared/foto-queue/hooks';
import type { GarduPemeliharaanEviden } from '@/shared/schemas/pemeliharaan-gardu';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';

import { JENIS_FOTO } from '../data';
import { fotoEviden } from '../foto';

/** A report's evidence rows. A photo opens among those of its own row. */
export function KartuEviden({ laporanId, eviden }: { laporanId: string; eviden: readonly GarduPemeliharaanEviden[] }) {
  const bukaFoto = useBukaFoto();
  const antre = usePendingFotoMap(JENIS_FOTO, laporanId);
  return (
    <KartuDetail judul="Eviden" keterangan={teksHitungan(eviden.length, 'jenis eviden')}>
      {eviden.map((baris, ke) => {
        const foto = fotoEviden(laporanId, baris, antre);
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
