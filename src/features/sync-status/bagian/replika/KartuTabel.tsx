import ChevronDown from 'lucide-react-native/icons/chevron-down';
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import CircleAlert from 'lucide-react-native/icons/circle-alert';
import Database from 'lucide-react-native/icons/database';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { sumRowCounts, type PsTableStat } from '@/shared/replica/statistik';
import { buatGaya } from '@/shared/ui/gaya';
import { KeadaanMemuat } from '@/shared/ui/Keadaan';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { fmtBulat } from '@/shared/util/angka';
import { relativeTime, toInstant } from '@/shared/util/wita';

import { kelompokkanTabel, type KelompokTabel } from '../../aturan/replika';
import { SectionCard } from '../SectionCard';

interface Props {
  stats: readonly PsTableStat[];
  isLoading: boolean;
  sekarang: number;
}

/** How many rows each table of the replica holds. */
export function KartuTabel({ stats, isLoading, sekarang }: Props) {
  const gaya = gayaTabel(useWarna());
  return (
    <SectionCard
      Icon={Database}
      title="Data di perangkat"
      subtitle={isLoading ? 'Menghitung...' : `${fmtBulat(sumRowCounts(stats))} baris total`}
    >
      {isLoading ? (
        <KeadaanMemuat />
      ) : (
        <View style={gaya.daftar}>
          {kelompokkanTabel(stats).map((kelompok) => (
            <Kelompok key={kelompok.category} {...kelompok} sekarang={sekarang} />
          ))}
        </View>
      )}
    </SectionCard>
  );
}

function Kelompok({ category, label, tabel, jumlah, adaGalat, sekarang }: KelompokTabel & { sekarang: number }) {
  const palet = useWarna();
  const gaya = gayaTabel(palet);
  const [terbuka, setTerbuka] = useState(category === 'aset');
  const Panah = terbuka ? ChevronDown : ChevronRight;
  return (
    <View style={gaya.kelompok}>
      <Sentuh aria-expanded={terbuka} onPress={() => setTerbuka(!terbuka)} style={gaya.baris}>
        <Panah size={16} color={palet.redup} />
        <Text variant="label" style={gaya.lebar}>
          {label}
        </Text>
        {adaGalat && <CircleAlert size={16} color={palet.bahaya} />}
        <Text variant="label" style={gaya.angka}>
          {fmtBulat(jumlah)}
        </Text>
      </Sentuh>
      {terbuka && tabel.map((satu) => <TableRow key={satu.meta.name} stats={satu} sekarang={sekarang} />)}
    </View>
  );
}

function TableRow({
  stats: { meta, count, lastUpdatedAt, error },
  sekarang,
}: {
  stats: PsTableStat;
  sekarang: number;
}) {
  const palet = useWarna();
  const gaya = gayaTabel(palet);
  const diubah = toInstant(lastUpdatedAt ?? '').getTime();
  const keterangan = error ?? (Number.isNaN(diubah) ? null : `Terakhir: ${relativeTime(diubah, sekarang)}`);
  return (
    <View style={[gaya.baris, gaya.tabel]}>
      <View style={gaya.lebar}>
        <Text variant="isi" warna="sekunder" numberOfLines={1}>
          {meta.label}
        </Text>
        {keterangan ? (
          <Text variant="keterangan" warna={error ? 'bahaya' : 'redup'} numberOfLines={1}>
            {keterangan}
          </Text>
        ) : null}
      </View>
      <Text variant="isi" style={[gaya.angka, count === 0 && gaya.kosong]}>
        {fmtBulat(count)}
      </Text>
    </View>
  );
}

const gayaTabel = buatGaya((palet) =>
  StyleSheet.create({
    daftar: { marginBottom: -spacing.lg },
    kelompok: { borderTopWidth: 1, borderTopColor: palet.garisHalus },
    baris: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
    tabel: { paddingLeft: 16 + spacing.md, paddingBottom: spacing.lg },
    lebar: { flex: 1 },
    angka: { fontVariant: ['tabular-nums'] },
    kosong: { color: palet.kuning[600] },
  }),
);
