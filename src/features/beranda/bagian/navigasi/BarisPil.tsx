/*
 * Draws one glass bar split into pills, one for each running patrol and a last one for unsent
 * drafts. Both are first turned into the same plain shape, so that one component can draw them
 * from one list. A patrol's pill navigates by itself, while that of the drafts calls back to the
 * owner. With no patrols and no drafts the bar would be an empty strip, so the caller has to leave
 * it out then.
 */
import { router } from 'expo-router';
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import FilePenLine from 'lucide-react-native/icons/file-pen-line';
import Route from 'lucide-react-native/icons/route';
import { Fragment } from 'react';
import { StyleSheet, View } from 'react-native';

import { ruteSesiAktif } from '@/features/inspeksi-rutin/alamat';
import { tierSesi, type SesiInspeksi } from '@/features/inspeksi-rutin/rekaman';
import type { Ikon } from '@/shared/ui/ikon';
import { GlassBg, GlassEdge, RADIUS_MENGAMBANG } from '@/shared/ui/kaca';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';

import { BAYANGAN_BILAH, warnaBeranda } from '../../warna';
import { judulPilSesi } from '../use-sesi-berjalan';

/** The row's height, including the space above it. */
export const TINGGI_PIL = 50;

interface BarisPilProps {
  /** The running patrols. */
  sesi: readonly SesiInspeksi[];
  /**
   * At zero the pill for drafts is left out.
   */
  jumlahDraf: number;
  bottom: number;
  onDraf: () => void;
}

/** Reminds the user of what is under way: running patrols, and drafts, which are never sent by themselves. */
export function BarisPil({ sesi, jumlahDraf, bottom, onDraf }: BarisPilProps) {
  const palet = useWarna();
  const { draf, tier2 } = warnaBeranda(palet);
  // The title depends on whether several patrols run, as they must be told apart: with two, the
  // first may read "Tier 1 · 1 hasil".
  const pilSesi = sesi.map((satu): PilProps & { key: string } => {
    const tier = tierSesi(satu);
    const hasil = `${satu.hasil.length} hasil`;
    return {
      key: satu.id,
      Icon: Route,
      warna: tier === 2 ? tier2 : palet.aksen,
      judul: judulPilSesi(tier, sesi.length > 1),
      lanjutan: ` · ${hasil}`,
      label: `Lanjutkan sesi patroli Tier ${tier}, ${hasil}`,
      // The address is made from the tier alone, so this relies on no more than one running patrol
      // for each tier.
      onPress: () => router.push(ruteSesiAktif(tier)),
    };
  });
  const pilDraf = {
    key: 'draf',
    Icon: FilePenLine,
    warna: draf,
    judul: `${jumlahDraf} draf`,
    lanjutan: ' belum dikirim',
    label: `${jumlahDraf} draf belum dikirim, lihat`,
    onPress: onDraf,
  };
  // The key goes to the Fragment, which joins a pill with the line before it. The first pill has
  // no line, so two patrols and some drafts give three pills and two lines.
  return (
    <View style={[gaya.baris, { bottom }]}>
      <GlassBg radius={RADIUS_MENGAMBANG} />
      <GlassEdge radius={RADIUS_MENGAMBANG} />
      {[...pilSesi, ...(jumlahDraf > 0 ? [pilDraf] : [])].map(({ key, ...pil }, urutan) => (
        <Fragment key={key}>
          {urutan > 0 && <View style={[gaya.pemisah, { backgroundColor: palet.garis }]} />}
          <Pil {...pil} />
        </Fragment>
      ))}
    </View>
  );
}

interface PilProps {
  Icon: Ikon;
  /**
   * Colours the icon only; the text keeps the colours of the theme.
   */
  warna: string;
  judul: string;
  /** Behind the title, and paler. */
  lanjutan: string;
  /** For screen readers. */
  label: string;
  onPress: () => void;
}

/**
 * The pills share the width equally. The continuation is nested in the title's Text, so that both
 * are cut off as one line when space runs out.
 */
function Pil({ Icon, warna, judul, lanjutan, label, onPress }: PilProps) {
  const { redup } = useWarna();
  return (
    <Sentuh aria-label={label} onPress={onPress} style={gaya.pil}>
      <Icon size={15} color={warna} />
      <Text variant="label" numberOfLines={1} style={gaya.judul}>
        {judul}
        <Text warna="sekunderLembut" style={gaya.lanjutan}>
          {lanjutan}
        </Text>
      </Text>
      <ChevronRight size={15} color={redup} />
    </Sentuh>
  );
}

/**
 * The bar is 40 high, and TINGGI_PIL adds 10 for the space above it. Change one height and the
 * other has to follow.
 */
const gaya = StyleSheet.create({
  baris: {
    position: 'absolute',
    left: 12,
    right: 12,
    height: 40,
    flexDirection: 'row',
    alignItems: 'center',
    borderRadius: RADIUS_MENGAMBANG,
    boxShadow: BAYANGAN_BILAH,
  },
  pemisah: { width: 1, height: 20 },
  pil: {
    flex: 1,
    height: 40,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 6,
    paddingHorizontal: 8,
  },
  judul: { flexShrink: 1, fontWeight: '700' },
  lanjutan: { fontWeight: '500' },
});
