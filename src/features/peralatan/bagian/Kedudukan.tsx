import { router, type Href } from 'expo-router';
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import { StyleSheet, View } from 'react-native';

import { TeksStatus } from '@/components/daftar/Baris';
import { KartuDetail } from '@/components/detail/KartuDetail';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';

import { atributTeks, bandingKubikel, labelJenis, labelStatus } from '../aturan';
import type { DetailPeralatan, Peralatan } from '../rekaman';
import { warnaStatus } from '../warna';

const alamatPeralatan = (id: string): Href => ({ pathname: '/aset-peralatan/[id]', params: { id } });

/** The cells of a switching station, in the order in which they stand there. */
export function SusunanKubikel({ jenis, kubikel }: DetailPeralatan) {
  if (jenis !== 'GI' && jenis !== 'GH' && kubikel.length === 0) return null;
  return (
    <KartuDetail judul="Susunan kubikel" keterangan={kubikel.length > 0 ? `${kubikel.length} sel` : undefined}>
      {kubikel.length === 0 ? (
        <Text variant="keterangan">{`Belum ada kubikel yang dicatat di ${labelJenis(jenis).toLowerCase()} ini.`}</Text>
      ) : (
        [...kubikel]
          .sort(bandingKubikel)
          .map((satu, urutan) => <BarisKubikel key={satu.id} k={satu} pertama={urutan === 0} />)
      )}
    </KartuDetail>
  );
}

function BarisKubikel({ k, pertama }: { k: Peralatan; pertama: boolean }) {
  const { garisHalus, abu } = useWarna();
  const keterangan = [atributTeks(k, 'fungsi_sel'), k.kondisiNormal].filter(Boolean).join(' · ');
  return (
    <Sentuh
      onPress={() => router.push(alamatPeralatan(k.id))}
      style={[gaya.baris, !pertama && { borderTopWidth: 1, borderTopColor: garisHalus }]}
    >
      <Text variant="label" style={gaya.nomor}>
        {atributTeks(k, 'nomor_sel') || '—'}
      </Text>
      <View style={gaya.isi}>
        <Text variant="label" warna="aksen" numberOfLines={1}>
          {k.nama}
        </Text>
        {keterangan !== '' && (
          <Text variant="keterangan" numberOfLines={1}>
            {keterangan}
          </Text>
        )}
      </View>
      <TeksStatus label={labelStatus(k.statusOperasi)} warna={warnaStatus(k.statusOperasi)} />
      <ChevronRight size={16} color={abu[400]} />
    </Sentuh>
  );
}

/** What the piece stands in or on. Only what has a record of its own can be opened. */
export function Kedudukan({ induk, gardu, kodeGardu, tiang, kodeTiang }: DetailPeralatan) {
  const tautan: BarisTautanProps[] = [];
  if (induk) {
    const { id, jenis, nama, kodePeralatan } = induk;
    tautan.push({
      label: 'Lokasi induk',
      nilai: `${labelJenis(jenis)} ${nama}`,
      ket: kodePeralatan,
      ke: alamatPeralatan(id),
    });
  }
  if (gardu || kodeGardu) {
    tautan.push({
      label: 'Gardu beton',
      nilai: gardu?.kodeGardu || kodeGardu || '—',
      ket: gardu?.alamat,
      ke: gardu && { pathname: '/gardu/[id]', params: { id: gardu.id } },
    });
  }
  if (tiang || kodeTiang) {
    tautan.push({
      label: 'Tiang',
      nilai: tiang ? `Tiang ${tiang.nomorTiang}` : (kodeTiang ?? '—'),
      ket: tiang?.kodeTiang,
      ke: tiang && { pathname: '/aset-tiang/detail', params: { id: tiang.id } },
    });
  }
  if (tautan.length === 0) return null;
  return (
    <KartuDetail judul="Kedudukan">
      {tautan.map((satu, urutan) => (
        <BarisTautan key={satu.label} {...satu} pertama={urutan === 0} />
      ))}
    </KartuDetail>
  );
}

interface BarisTautanProps {
  label: string;
  nilai: string;
  ket?: string;
  ke: Href | null | undefined;
  pertama?: boolean;
}

function BarisTautan({ label, nilai, ket, ke, pertama }: BarisTautanProps) {
  const { garisHalus, abu } = useWarna();
  const isi = (
    <>
      <Text variant="label" warna="redup" style={gaya.label}>
        {label}
      </Text>
      <View style={gaya.isi}>
        <Text variant="label" warna={ke ? 'aksen' : 'teks'} numberOfLines={1}>
          {nilai}
        </Text>
        {ket ? (
          <Text variant="keterangan" numberOfLines={1}>
            {ket}
          </Text>
        ) : null}
      </View>
      {ke && <ChevronRight size={16} color={abu[400]} />}
    </>
  );
  const style = [gaya.baris, !pertama && { borderTopWidth: 1, borderTopColor: garisHalus }];
  if (!ke) return <View style={style}>{isi}</View>;
  return (
    <Sentuh onPress={() => router.push(ke)} style={style}>
      {isi}
    </Sentuh>
  );
}

const gaya = StyleSheet.create({
  baris: { flexDirection: 'row', alignItems: 'center', gap: spacing.md, minHeight: 48, paddingVertical: spacing.sm },
  nomor: { width: 34, fontVariant: ['tabular-nums'] },
  label: { width: 84 },
  isi: { flex: 1 },
});
