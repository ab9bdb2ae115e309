import ChevronRight from 'lucide-react-native/icons/chevron-right';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { buatGaya } from '@/shared/ui/gaya';
import type { Ikon } from '@/shared/ui/ikon';
import { Kartu } from '@/shared/ui/Kartu';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';
import { gabungTeks } from '@/shared/util/teks';

import type { Tanda } from '../aturan';
import { warnaTanda } from '../warna';

const SISI_IKON = 20;

/** From the card's edge to the titles of its rows. */
export const AWAL_JUDUL = spacing.xl + SISI_IKON + spacing.lg;

export function SectionCard({ title, children }: { title: string; children: ReactNode }) {
  const gaya = gayaBaris(useWarna());
  return (
    <View style={gaya.seksi}>
      <Text variant="rubrik" role="heading" aria-level={2} style={gaya.rubrik}>
        {title}
      </Text>
      <Kartu style={gaya.kartu}>{children}</Kartu>
    </View>
  );
}

interface SettingRowProps {
  IconLeft?: Ikon;
  title: string;
  /** It is cut after one line. A screen reader gets all of it. */
  desc?: string;
  right?: ReactNode;
  /** Makes the row a button, with a chevron at its end. */
  onPress?: () => void;
}

export function SettingRow({ IconLeft, title, desc, right, onPress }: SettingRowProps) {
  const palet = useWarna();
  const gaya = gayaBaris(palet);
  const isi = (
    <>
      {IconLeft && <IconLeft size={SISI_IKON} color={palet.sekunderLembut} />}
      <View accessible={!onPress} aria-label={gabungTeks('. ', [title, desc])} style={gaya.teks}>
        <Text variant="subjudul" style={gaya.judul}>
          {title}
        </Text>
        {desc ? (
          <Text variant="keterangan" numberOfLines={1}>
            {desc}
          </Text>
        ) : null}
      </View>
      {right}
    </>
  );
  if (!onPress) return <View style={gaya.baris}>{isi}</View>;
  return (
    <Sentuh onPress={onPress} style={gaya.baris}>
      {isi}
      <ChevronRight size={18} color={palet.pudar} />
    </Sentuh>
  );
}

export function Separator() {
  return <View style={gayaBaris(useWarna()).garis} />;
}

export function StatusMeta({ label, ok }: Tanda) {
  const palet = useWarna();
  const gaya = gayaBaris(palet);
  const { titik, teks } = warnaTanda(palet)[ok ? 'ok' : 'warn'];
  return (
    <View style={gaya.tanda}>
      <View style={[gaya.titik, { backgroundColor: titik }]} />
      <Text variant="keterangan" style={[gaya.judul, { color: teks }]}>
        {label}
      </Text>
    </View>
  );
}

const gayaBaris = buatGaya((palet) =>
  StyleSheet.create({
    seksi: { gap: spacing.md, marginTop: spacing['2xl'], marginHorizontal: spacing.xl },
    rubrik: { marginLeft: spacing.xs, textTransform: 'uppercase' },
    kartu: { padding: 0, overflow: 'hidden', borderWidth: StyleSheet.hairlineWidth, borderColor: palet.garisProfil },
    baris: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: spacing.lg,
      minHeight: 60,
      paddingHorizontal: spacing.xl,
      paddingVertical: 10,
    },
    teks: { flex: 1, gap: 1 },
    judul: { fontWeight: '600' },
    garis: { height: StyleSheet.hairlineWidth, marginLeft: AWAL_JUDUL, backgroundColor: palet.garisProfil },
    tanda: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
    titik: { width: 7, height: 7, borderRadius: radius.full },
  }),
);
