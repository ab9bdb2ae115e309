/*
 * Offers a map of feeders behind a button, in a box of fixed height so that the page doesn't jump
 * when the map replaces the button. The list is filtered first; the tap then sets `terbuka`, which
 * renders the lazy component and so starts its import. If that import fails, the promise still
 * resolves, with `PetaTakTermuat` in place of the map, so the failure stays inside the box and
 * doesn't reach an error boundary.
 */
import { lazy, Suspense, useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { KartuDetail } from '@/components/detail/KartuDetail';
import { PetaDimuat, PetaTakTermuat } from '@/components/lokasi/KeadaanPeta';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius } from '@/shared/ui/token';
import { fmtAngka } from '@/shared/util/angka';

import type { RingkasanTemuan, TemuanPerPenyulang } from '../../rekaman';
import type { PenyulangBerlokasi } from './PetaPenyulang';

/** The renderer is large, so it loads only for those who ask for the map. */
const PetaPenyulang = lazy(() =>
  import('./PetaPenyulang').then(
    (bagian) => ({ default: bagian.PetaPenyulang }),
    () => ({ default: PetaTakTermuat }),
  ),
);

/**
 * Compares with `null` and not by truthiness, since 0 is a valid coordinate. As a type guard it
 * also gives the filtered list the non-null type that the map requires.
 */
const berlokasi = (satu: TemuanPerPenyulang): satu is PenyulangBerlokasi =>
  satu.terbuka > 0 && satu.lat !== null && satu.lng !== null;

/** A map of the feeders that have open findings. Without one whose place is known there is no card. */
export function PetaTemuan({ perPenyulang }: Pick<RingkasanTemuan, 'perPenyulang'>) {
  const { permukaanMuda } = useWarna();
  const [terbuka, setTerbuka] = useState(false);
  // Keeps the same array between renders, on which the memoised markers in `PetaPenyulang` depend.
  const penyulang = useMemo(() => perPenyulang.filter(berlokasi), [perPenyulang]);
  const jumlah = fmtAngka(penyulang.length);
  // Stands after the hooks, which must run in the same order on every render.
  if (penyulang.length === 0) return null;
  return (
    <KartuDetail judul="Peta temuan terbuka" keterangan={`${jumlah} penyulang · merah > 90 hari`}>
      <View style={[gaya.kotak, { backgroundColor: permukaanMuda }]}>
        {terbuka ? (
          <Suspense fallback={<PetaDimuat />}>
            <PetaPenyulang penyulang={penyulang} />
          </Suspense>
        ) : (
          <Sentuh
            aria-label={`Tampilkan peta ${penyulang.length} penyulang`}
            onPress={() => setTerbuka(true)}
            style={gaya.tombol}
          >
            <Text variant="subjudul" warna="aksen">
              Tampilkan peta
            </Text>
            <Text variant="keterangan">{`${jumlah} penyulang bertemuan terbuka`}</Text>
          </Sentuh>
        )}
      </View>
    </KartuDetail>
  );
}

const gaya = StyleSheet.create({
  kotak: { height: 200, borderRadius: radius.lg, overflow: 'hidden' },
  tombol: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 2 },
});
