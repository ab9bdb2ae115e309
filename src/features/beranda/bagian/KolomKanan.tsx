import Search from 'lucide-react-native/icons/search';
import SlidersHorizontal from 'lucide-react-native/icons/sliders-horizontal';
import { memo, type ReactNode } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';

import { Lencana } from '@/shared/ui/Chip';
import { buatGaya } from '@/shared/ui/gaya';
import type { Ikon } from '@/shared/ui/ikon';
import { GlassBg, GlassEdge } from '@/shared/ui/kaca';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { Titik } from '@/shared/ui/Titik';
import { fontSize, spacing } from '@/shared/ui/token';

import { useHasilAset } from '../lapisan/aset/hasil';
import { BAYANGAN_BILAH } from '../warna';
import { TandaOffline } from './bilah-atas/TandaOffline';

interface KolomKananProps {
  onCari: () => void;
  onFilter: () => void;
  /** The filter hides something. */
  filterAktif: boolean;
  /** The user's own sub-unit, if they belong to one. */
  subUlp: string | null;
  tanpaLaporan: boolean;
}

/** The controls at the top right of the map, with the notices that belong to it. */
export const KolomKanan = memo(function KolomKanan(props: KolomKananProps) {
  const { onCari, onFilter, filterAktif, subUlp, tanpaLaporan } = props;
  const palet = useWarna();
  const gaya = gayaKolom(palet);
  const jtmMemuat = useHasilAset((aset) => aset.jtmMemuat);
  return (
    <View style={gaya.kolom}>
      <View style={gaya.tombol}>
        <TombolBulat Icon={Search} label="Cari gardu, laporan, alamat" onPress={onCari} />
        <TombolBulat Icon={SlidersHorizontal} label={filterAktif ? 'Filter, aktif' : 'Filter'} onPress={onFilter}>
          {filterAktif && (
            <View style={gaya.titik}>
              <Titik warna={palet.bahayaIsi} />
            </View>
          )}
        </TombolBulat>
      </View>
      {subUlp ? (
        <View style={gaya.subUlp}>
          <Text style={gaya.rubrikSubUlp}>Sub-ULP</Text>
          <Text numberOfLines={1} style={gaya.namaSubUlp}>
            {subUlp}
          </Text>
        </View>
      ) : null}
      {jtmMemuat ? (
        <Lencana label="Memuat…" awal={<ActivityIndicator size="small" color={palet.aksen} />} style={gaya.status} />
      ) : (
        tanpaLaporan && <Lencana label="0 laporan periode ini" style={gaya.status} />
      )}
      <TandaOffline />
    </View>
  );
});

interface TombolBulatProps {
  Icon: Ikon;
  label: string;
  onPress: () => void;
  children?: ReactNode;
}

const SISI = 40;

function TombolBulat({ Icon, label, onPress, children }: TombolBulatProps) {
  const palet = useWarna();
  return (
    <Sentuh aria-label={label} onPress={onPress} style={gayaKolom(palet).bulat}>
      <GlassBg radius={SISI / 2} />
      <GlassEdge radius={SISI / 2} />
      {/* In a browser, a picture that stands by itself would lie below the glass. */}
      <View>
        <Icon size={18} color={palet.aksen} />
      </View>
      {children}
    </Sentuh>
  );
}

const gayaKolom = buatGaya((palet) =>
  StyleSheet.create({
    kolom: { flexGrow: 1, flexShrink: 1, alignItems: 'flex-end', gap: spacing.sm, pointerEvents: 'box-none' },
    tombol: { flexDirection: 'row', gap: spacing.md },
    bulat: {
      width: SISI,
      height: SISI,
      alignItems: 'center',
      justifyContent: 'center',
      borderRadius: SISI / 2,
      boxShadow: BAYANGAN_BILAH,
    },
    titik: { position: 'absolute', top: 8, right: 8 },
    subUlp: {
      maxWidth: '100%',
      paddingHorizontal: spacing.lg,
      paddingVertical: spacing.xs,
      borderRadius: 12,
      backgroundColor: palet.bahayaIsi,
      pointerEvents: 'none',
    },
    rubrikSubUlp: { fontSize: fontSize.axis, lineHeight: 12, fontWeight: '600', color: palet.teksDiAksen },
    namaSubUlp: { fontSize: fontSize.xs, lineHeight: 16, fontWeight: '700', color: palet.teksDiAksen },
    status: { maxWidth: '100%', backgroundColor: palet.kaca, pointerEvents: 'none' },
  }),
);
