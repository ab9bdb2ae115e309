/*
 * Lays a book out as one scrolling page and keeps the page and its strip in step, both ways. On
 * layout the sections write their tops into letak. The strip's presses go through ke, which reads
 * letak to scroll there, and saatGulir reads the same positions to find the section being read.
 * Both set aktif, which the strip shows.
 */
import { useCallback, useMemo, useRef, useState, type ReactNode } from 'react';
import { ScrollView, StyleSheet, View, type NativeScrollEvent, type NativeSyntheticEvent } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { useKontrolSegar, type Segar } from '@/components/daftar/segar';
import { JARAK, TEPI } from '@/components/daftar/ukuran';
import { useGerakDikurangi } from '@/shared/ui/gerak';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import { bagianTampil, type KunciBagian } from '../bagian-buku';
import type { BukuPenyulang } from '../rekaman';
import { susunSorotan } from '../sorotan';
import { Catatan, type AsalBuku } from './Catatan';
import { KepalaBuku } from './KepalaBuku';
import { SeksiGangguan } from './seksi/SeksiGangguan';
import { SeksiGardu } from './seksi/SeksiGardu';
import { SeksiJaringan } from './seksi/SeksiJaringan';
import { SeksiPemeliharaan } from './seksi/SeksiPemeliharaan';
import { SeksiRingkasan } from './seksi/SeksiRingkasan';
import { SeksiTemuanWo } from './seksi/SeksiTemuanWo';
import { SeksiZona } from './seksi/SeksiZona';
import { StripBagian, TINGGI_STRIP } from './StripBagian';

/** A section counts as read once it is this close to the strip. */
const TOLERANSI = 12;
/** The strip is the second child of the scroll view. */
const LEKAT = [1];

interface IsiBukuProps {
  buku: BukuPenyulang;
  asal: AsalBuku;
  segar: Segar;
  /** Must keep its identity. */
  onPilihZona?: (zona: string) => void;
}

/** One feeder's book: its sections in a fixed order, under a strip that leads to each. */
export function IsiBuku({ buku, asal, segar, onPilihZona }: IsiBukuProps) {
  const { bottom } = useSafeAreaInsets();
  const gerakDikurangi = useGerakDikurangi();
  const gulir = useRef<ScrollView>(null);
  // A ref, as a new position needs no render. The sections are direct children of the scroll
  // content, so their y can be compared with the scroll offset.
  const letak = useRef(new Map<KunciBagian, number>());
  const [aktif, setAktif] = useState<KunciBagian>('ringkasan');
  const bagian = useMemo(() => bagianTampil(buku), [buku]);
  /** The position of a section that has gone is remembered, and means nothing. */
  const bisaKe = useCallback((key: KunciBagian) => bagian.some((satu) => satu.key === key), [bagian]);

  // Its stable identity keeps the memo of the sections valid. A section that isn't laid out yet,
  // or has gone, is ignored.
  const ke = useFungsiStabil((key: KunciBagian): void => {
    const y = letak.current.get(key);
    if (y === undefined || !bisaKe(key)) return;
    setAktif(key);
    // The strip covers the top of the page, so the target must stop below it: with a strip of 50
    // points, a section at 500 scrolls to 450.
    gulir.current?.scrollTo({ y: Math.max(0, y - TINGGI_STRIP), animated: !gerakDikurangi });
  });

  function saatGulir({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>): void {
    const batas = nativeEvent.contentOffset.y + TINGGI_STRIP + TOLERANSI;
    // The sections are in page order, so the last one whose top has passed the line is being read.
    // One without a position counts as infinitely far down. Above the first section nothing is
    // found, and the summary is taken.
    const terbaca = bagian.filter(({ key }) => (letak.current.get(key) ?? Infinity) <= batas).at(-1);
    setAktif(terbaca?.key ?? 'ringkasan');
  }

  // The strip follows the scrolling. That must not draw the whole book again.
  const seksi = useMemo(() => {
    // The Record type demands an entry for every key, so a new section won't compile until it has
    // its content here. Elements whose key isn't in bagian are made but not rendered.
    const isi: Record<KunciBagian, ReactNode> = {
      ringkasan: <SeksiRingkasan buku={buku} sorotan={susunSorotan(buku)} onKe={ke} bisaKe={bisaKe} />,
      peta: <SeksiJaringan buku={buku} />,
      gangguan: <SeksiGangguan buku={buku} />,
      temuan: <SeksiTemuanWo buku={buku} />,
      pemeliharaan: <SeksiPemeliharaan buku={buku} />,
      gardu: <SeksiGardu buku={buku} />,
      zona: <SeksiZona buku={buku} onPilihZona={onPilihZona} />,
    };
    return bagian.map(({ key }) => (
      <View key={key} onLayout={({ nativeEvent }) => letak.current.set(key, nativeEvent.layout.y)} style={gaya.bagian}>
        {isi[key]}
      </View>
    ));
  }, [buku, bagian, bisaKe, ke, onPilihZona]);

  return (
    <ScrollView
      ref={gulir}
      stickyHeaderIndices={LEKAT}
      onScroll={saatGulir}
      scrollEventThrottle={64}
      refreshControl={useKontrolSegar(segar)}
      contentContainerStyle={{ paddingBottom: bottom + 24 }}
    >
      <View style={gaya.bagian}>
        <KepalaBuku buku={buku} />
        <Catatan {...asal} />
      </View>
      <StripBagian bagian={bagian} aktif={aktif} onPilih={ke} />
      {seksi}
    </ScrollView>
  );
}

const gaya = StyleSheet.create({ bagian: { gap: JARAK, paddingHorizontal: TEPI, paddingVertical: JARAK } });
