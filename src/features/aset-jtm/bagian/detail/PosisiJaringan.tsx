import { useMemo } from 'react';
import { StyleSheet, View } from 'react-native';

import { KartuDetail } from '@/components/detail/KartuDetail';
import { Sentuh } from '@/shared/ui/Sentuh';
import { Text } from '@/shared/ui/Text';
import { TARGET_SENTUH } from '@/shared/ui/token';

import { tanpaSebutanZona } from '../../format';
import { hitungGarisPohon, type GarisPohonBaris } from '../../pohon';
import { susunPosisi, type BarisPosisi } from '../../posisi';
import type { JtmLine } from '../../rekaman';
import type { JtmSegmenDetail } from '../../rekaman-segmen';
import { GarisPohon, jorokPohon, RUANG_POHON } from '../GarisPohon';

interface PosisiJaringanProps {
  record: JtmSegmenDetail;
  lines: readonly JtmLine[];
  onPilih: (id: string) => void;
}

/** The segments above and below this one, as a tree. A segment that stands alone gets no card. */
export function PosisiJaringan({ record, lines, onPilih }: PosisiJaringanProps) {
  const { baris, catatan } = useMemo(() => susunPosisi(record, lines), [record, lines]);
  const garis = useMemo(() => hitungGarisPohon(baris), [baris]);
  if (baris.length === 1) return null;

  return (
    <KartuDetail judul="Posisi di jaringan" keterangan={catatan}>
      <View>
        {baris.map((satu, ke) => (
          <Baris key={ke} baris={satu} garis={garis[ke]} onPilih={onPilih} />
        ))}
      </View>
      {record.rantaiUtuh === false && (
        <Text variant="keterangan">
          Rantainya tidak terbaca sampai pangkal — induk di luar wilayah Anda, atau datanya berputar. Angka dari pangkal
          batas bawah.
        </Text>
      )}
    </KartuDetail>
  );
}

function Baris({
  baris,
  garis,
  onPilih,
}: {
  baris: BarisPosisi;
  garis?: GarisPohonBaris;
  onPilih: (id: string) => void;
}) {
  const { id, tingkat, tanda, nama, zonaBaru, keterangan } = baris;
  const ini = tanda === 'ini';
  const isi = (
    <>
      <GarisPohon garis={garis} tingkat={tingkat} tanda={tanda} />
      <View style={[RUANG_POHON, { paddingLeft: jorokPohon(tingkat) }]}>
        <Text variant="label" warna={ini ? 'teks' : 'aksen'} numberOfLines={2} style={gaya.nama}>
          {nama}
          {ini && <Text warna="aksen">{'  segmen ini'}</Text>}
        </Text>
        {keterangan ? (
          <Text variant="keterangan" numberOfLines={2} style={gaya.angka}>
            {zonaBaru ? <Text warna="sekunderLembut">{`masuk zona ${tanpaSebutanZona(zonaBaru)} · `}</Text> : null}
            {keterangan}
          </Text>
        ) : null}
      </View>
    </>
  );
  if (ini) return <View style={keterangan ? gaya.tinggi : null}>{isi}</View>;
  return (
    <Sentuh aria-label={`Buka segmen ${nama}`} onPress={() => onPilih(id)}>
      {isi}
    </Sentuh>
  );
}

const gaya = StyleSheet.create({
  tinggi: { minHeight: TARGET_SENTUH },
  nama: { lineHeight: 16, fontWeight: '700' },
  angka: { fontVariant: ['tabular-nums'] },
});
