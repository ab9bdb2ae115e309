import ChevronRight from 'lucide-react-native/icons/chevron-right';
import { StyleSheet, View } from 'react-native';

import { Lencana } from '@/shared/ui/Chip';
import { buatGaya } from '@/shared/ui/gaya';
import { Kartu } from '@/shared/ui/Kartu';
import { teksBerwarnaTema } from '@/shared/ui/kontras';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';
import { fmtBulat } from '@/shared/util/angka';

import type { StatusMaster, TabelMaster } from '../../data/master';
import { WARNA_MASTER } from '../../warna';
import { gayaMono } from '../SectionCard';

export function IkonTabel({ tabel: { table, icon: Icon } }: { tabel: TabelMaster }) {
  const palet = useWarna();
  const warna = WARNA_MASTER[table];
  return (
    <View style={[gayaBaris(palet).ubin, { backgroundColor: warna + (palet.gelap ? '26' : '15') }]}>
      <Icon size={20} color={palet.gelap ? teksBerwarnaTema(warna, true) : warna} />
    </View>
  );
}

interface Props {
  tabel: TabelMaster;
  status: StatusMaster;
  onBuka: (tabel: TabelMaster) => void;
}

/** One master table: what it holds, or why it may be empty. Only one that holds something can be opened. */
export function BarisTabel({ tabel, status: { count, sample, error }, onBuka }: Props) {
  const palet = useWarna();
  const gaya = gayaBaris(palet);
  const { table, title, scope, priority, bucket, hint } = tabel;
  const kosong = count === 0;
  return (
    <Kartu onPress={kosong ? undefined : () => onBuka(tabel)} style={[gaya.kartu, kosong && gaya.kosong]}>
      <IkonTabel tabel={tabel} />
      <View style={gaya.teks}>
        <View style={gaya.judul}>
          <Text variant="subjudul">{title}</Text>
          <Lencana label={fmtBulat(count)} nada={kosong ? 'pending' : 'ok'} />
        </View>
        <Text variant="keterangan" style={gayaMono}>
          {table} · {scope} · P{priority}
        </Text>
        <Text variant="keterangan" warna="aksen" numberOfLines={1} style={gayaMono}>
          bucket: {bucket}
        </Text>
        {kosong ? (
          <Text variant="keterangan" warna="bahayaTeks">
            {error ?? 'Belum ada data lokal'}
          </Text>
        ) : (
          <Text variant="keterangan" warna="sekunder" numberOfLines={1}>
            {[...sample, ...(count > sample.length ? ['…'] : [])].join(', ')}
          </Text>
        )}
        {kosong && hint ? (
          <Text variant="keterangan" numberOfLines={2} style={gaya.miring}>
            💡 {hint}
          </Text>
        ) : null}
      </View>
      {!kosong && <ChevronRight size={18} color={palet.pudar} />}
    </Kartu>
  );
}

const gayaBaris = buatGaya((palet) =>
  StyleSheet.create({
    kartu: { flexDirection: 'row', alignItems: 'center', gap: spacing.lg, padding: spacing.lg },
    kosong: { borderColor: palet.merah[300], backgroundColor: palet.bahayaTintMuda },
    ubin: { width: 40, height: 40, alignItems: 'center', justifyContent: 'center', borderRadius: radius.lg },
    teks: { flex: 1, gap: 1 },
    judul: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
    miring: { fontStyle: 'italic' },
  }),
);
