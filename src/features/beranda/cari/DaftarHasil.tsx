import ChevronRight from 'lucide-react-native/icons/chevron-right';
import MapPin from 'lucide-react-native/icons/map-pin';
import { memo, useCallback, type ReactElement } from 'react';
import { FlatList, StyleSheet, View, type ListRenderItem } from 'react-native';

import { CachedImage } from '@/components/foto/CachedImage';
import { useFotoGagal } from '@/components/foto/use-foto-gagal';
import type { MapMarker } from '@/components/map/jenis';
import { fotoKecil } from '@/shared/foto/foto-kecil';
import { Lencana } from '@/shared/ui/Chip';
import { buatGaya } from '@/shared/ui/gaya';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { fontSize, radius, spacing } from '@/shared/ui/token';
import { gabungTeks } from '@/shared/util/teks';

import { KIND_LABEL, markerIdToKind } from '../id-marker';
import { MAKS_HASIL } from './peringkat';
import { corakHasil } from './warna';

const SISI_UBIN = 44;
/** The width that the thumbnail's photo is asked for. */
const LEBAR_FOTO = 40;

interface DaftarHasilProps {
  hasil: readonly MapMarker[];
  /** False until these markers have been searched for the text. */
  dicari: boolean;
  onPilih: (marker: MapMarker) => void;
  /** Stands under the hits, also when there are none. */
  kaki: ReactElement;
}

/** What the search has found on the map. A letter that is typed doesn't draw it again: give it props that keep their identity. */
export const DaftarHasil = memo(function DaftarHasil({ hasil, dicari, onPilih, kaki }: DaftarHasilProps) {
  const baris = useCallback<ListRenderItem<MapMarker>>(
    ({ item, index }) => <BarisHasil marker={item} pertama={index === 0} onPilih={onPilih} />,
    [onPilih],
  );
  return (
    <FlatList
      data={hasil}
      keyExtractor={({ id }) => id}
      renderItem={baris}
      ListHeaderComponent={hasil.length > 0 ? <KepalaHasil jumlah={hasil.length} /> : null}
      ListEmptyComponent={dicari ? <TakKetemu /> : null}
      ListFooterComponent={kaki}
      initialNumToRender={8}
      // Of 50 hits few are ever looked at, and each row loads a photo: only half a screen ahead is drawn.
      windowSize={2}
      keyboardShouldPersistTaps="handled"
      keyboardDismissMode="on-drag"
      style={gayaTetap.daftar}
    />
  );
});

function KepalaHasil({ jumlah }: { jumlah: number }) {
  return (
    <View style={gayaTetap.kepala}>
      <Text variant="label">{`${jumlah} hasil`}</Text>
      {jumlah === MAKS_HASIL && <Text variant="keterangan">{`${MAKS_HASIL} paling relevan`}</Text>}
    </View>
  );
}

function TakKetemu() {
  return (
    <View style={gayaTetap.kosong}>
      <Text variant="subjudul">Tidak ketemu di peta</Text>
      <Text variant="keterangan">
        Coba kata kunci lain, atau ganti periode / layer kalau datanya di luar filter yang aktif. Data server ada di
        bawah.
      </Text>
    </View>
  );
}

interface BarisHasilProps extends Pick<DaftarHasilProps, 'onPilih'> {
  marker: MapMarker;
  pertama: boolean;
}

const BarisHasil = memo(function BarisHasil({ marker, pertama, onPilih }: BarisHasilProps) {
  const palet = useWarna();
  const gaya = gayaHasil(palet);
  const corak = corakHasil(palet);
  const warna = marker.color ?? palet.pudar;
  const jenis = markerIdToKind(marker.id);
  const keterangan = gabungTeks(' · ', [marker.statusLabel, marker.subtitle]);
  return (
    <Sentuh onPress={() => onPilih(marker)} style={[gaya.baris, !pertama && gaya.bergaris]}>
      <SearchThumb photoUrl={marker.photoUrl} color={warna} />
      <View style={gaya.isi}>
        <View style={gaya.lajur}>
          <Text variant="label" numberOfLines={1} style={gaya.judul}>
            {marker.title || '—'}
          </Text>
          {jenis && (
            <Lencana
              label={KIND_LABEL[jenis]}
              warna={corak.teks(warna)}
              style={[gaya.lencana, corak.lencana(warna)]}
              gayaLabel={gaya.teksLencana}
            />
          )}
        </View>
        {keterangan !== '' && (
          <Text variant="keterangan" numberOfLines={1}>
            {keterangan}
          </Text>
        )}
      </View>
      <ChevronRight size={16} color={palet.pudar} />
    </Sentuh>
  );
});

/** A record's photo, or a pin in its colour when there is none or it can't be loaded. */
function SearchThumb({ photoUrl, color }: { photoUrl?: string | null; color: string }) {
  const palet = useWarna();
  const [gagal, saatGagal] = useFotoGagal(photoUrl);
  return (
    <View style={[gayaTetap.ubin, { backgroundColor: corakHasil(palet).ubin(color) }]}>
      {photoUrl && !gagal ? (
        <CachedImage uri={fotoKecil(photoUrl, LEBAR_FOTO)} onError={saatGagal} style={StyleSheet.absoluteFill} />
      ) : (
        <MapPin size={18} color={corakHasil(palet).teks(color)} />
      )}
    </View>
  );
}

const gayaTetap = StyleSheet.create({
  daftar: { flexGrow: 0, flexShrink: 1 },
  kepala: {
    flexDirection: 'row',
    justifyContent: 'space-between',
    alignItems: 'baseline',
    paddingHorizontal: spacing.xl,
    paddingTop: spacing.lg,
    paddingBottom: spacing.xs,
  },
  kosong: { gap: spacing.xs, paddingHorizontal: spacing.xl, paddingVertical: spacing.xl },
  ubin: {
    width: SISI_UBIN,
    height: SISI_UBIN,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.lg,
    overflow: 'hidden',
  },
});

const gayaHasil = buatGaya((palet) =>
  StyleSheet.create({
    baris: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: spacing.lg,
      minHeight: 60,
      paddingHorizontal: spacing.xl,
      paddingVertical: spacing.md,
    },
    bergaris: { borderTopWidth: StyleSheet.hairlineWidth, borderTopColor: palet.garis },
    isi: { flex: 1, gap: 1 },
    lajur: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
    judul: { flexShrink: 1, fontSize: fontSize.sm },
    lencana: { paddingHorizontal: spacing.sm, paddingVertical: 1, borderRadius: radius.sm },
    teksLencana: { fontSize: fontSize.badge, lineHeight: 14 },
  }),
);
