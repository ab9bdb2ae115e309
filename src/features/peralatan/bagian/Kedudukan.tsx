import { router, type Href } from 'expo-router';
import { StyleSheet, View } from 'react-native';

import { TeksStatus } from '@/components/daftar/Baris';
import { BarisTautan } from '@/components/detail/BarisTautan';
import { KartuDetail } from '@/components/detail/KartuDetail';
import { rangkai } from '@/features/aset-jtm/format';
import { Text } from '@/shared/ui/Text';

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
        <View>
          {[...kubikel].sort(bandingKubikel).map((satu, urutan) => (
            <BarisKubikel key={satu.id} k={satu} pertama={urutan === 0} />
          ))}
        </View>
      )}
    </KartuDetail>
  );
}

function BarisKubikel({ k, pertama }: { k: Peralatan; pertama: boolean }) {
  return (
    <BarisTautan
      awal={
        <Text variant="label" style={gaya.nomor}>
          {atributTeks(k, 'nomor_sel') || '—'}
        </Text>
      }
      nama={k.nama}
      keterangan={rangkai([atributTeks(k, 'fungsi_sel'), k.kondisiNormal])}
      ujung={<TeksStatus label={labelStatus(k.statusOperasi)} warna={warnaStatus(k.statusOperasi)} />}
      pertama={pertama}
      onPress={() => router.push(alamatPeralatan(k.id))}
    />
  );
}

interface Tempat {
  label: string;
  nama: string;
  keterangan?: string;
  /** Only what has a record of its own can be opened. */
  ke?: Href | null;
}

/** What the piece stands in or on. */
export function Kedudukan({ induk, gardu, kodeGardu, tiang, kodeTiang }: DetailPeralatan) {
  const semua: Tempat[] = [];
  if (induk) {
    const { id, jenis, nama, kodePeralatan } = induk;
    semua.push({
      label: 'Lokasi induk',
      nama: `${labelJenis(jenis)} ${nama}`,
      keterangan: kodePeralatan,
      ke: alamatPeralatan(id),
    });
  }
  if (gardu || kodeGardu) {
    semua.push({
      label: 'Gardu beton',
      nama: gardu?.kodeGardu || kodeGardu || '—',
      keterangan: gardu?.alamat,
      ke: gardu && { pathname: '/gardu/[id]', params: { id: gardu.id } },
    });
  }
  if (tiang || kodeTiang) {
    semua.push({
      label: 'Tiang',
      nama: tiang ? `Tiang ${tiang.nomorTiang}` : (kodeTiang ?? '—'),
      keterangan: tiang?.kodeTiang,
      ke: tiang && { pathname: '/aset-tiang/detail', params: { id: tiang.id } },
    });
  }
  if (semua.length === 0) return null;
  return (
    <KartuDetail judul="Kedudukan">
      <View>
        {semua.map(({ label, ke, ...satu }, urutan) => (
          <BarisTautan
            key={label}
            {...satu}
            awal={
              <Text variant="label" warna="redup" style={gaya.label}>
                {label}
              </Text>
            }
            pertama={urutan === 0}
            onPress={ke ? () => router.push(ke) : undefined}
          />
        ))}
      </View>
    </KartuDetail>
  );
}

const gaya = StyleSheet.create({
  nomor: { width: 34, fontVariant: ['tabular-nums'] },
  label: { width: 84 },
});
