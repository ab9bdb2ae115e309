import ChevronRight from 'lucide-react-native/icons/chevron-right';
import { StyleSheet, View } from 'react-native';

import { KartuDetail } from '@/components/detail/KartuDetail';
import { bukaSegmen } from '@/features/aset-jtm/alamat';
import { GarisPohon, jorokPohon, RUANG_POHON } from '@/features/aset-jtm/bagian/GarisPohon';
import { beroperasi, formatPanjang, rangkai } from '@/features/aset-jtm/format';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing, TARGET_SENTUH } from '@/shared/ui/token';
import { fmtAngka, persen } from '@/shared/util/angka';

import { namaZona, type SegmenPenyulang, type SegmenTerpetakan, type ZonaPenyulang } from '../../susunan';

/** The segments of one zone as a tree, in the order in which the network runs. */
export function KartuZona({ zona: { nama, segmen } }: { zona: ZonaPenyulang }) {
  const { kepala } = useWarna();
  const lines = segmen.flatMap(({ jtm }) => jtm ?? []);
  const panjang = formatPanjang(lines.reduce((jumlah, { panjangMeter }) => jumlah + panjangMeter, 0));
  const tiang = lines.reduce((jumlah, { jumlahTiang }) => jumlah + jumlahTiang, 0);
  const keterangan = rangkai([
    `${segmen.length} segmen`,
    segmen.length > 0 && `${lines.length} dipetakan`,
    lines.length > 0 && panjang,
  ]);
  return (
    <KartuDetail judul={namaZona(nama)} keterangan={keterangan}>
      {segmen.length === 0 ? (
        <Text variant="keterangan">Zona ini belum punya segmen di master.</Text>
      ) : (
        <View>
          {segmen.map((satu) => (
            <BarisSegmen key={satu.nama} segmen={satu} />
          ))}
          <View style={[gaya.jumlah, { backgroundColor: kepala }]}>
            <View style={gaya.isi}>
              <Text variant="label" style={gaya.tebal}>
                Jumlah zona
              </Text>
              <Text variant="keterangan">
                {`${lines.length} dari ${segmen.length} segmen dipetakan (${persen(lines.length, segmen.length)})`}
              </Text>
            </View>
            <Ukuran
              atas={lines.length > 0 ? panjang : '—'}
              bawah={lines.length > 0 ? `${fmtAngka(tiang)} tiang` : '—'}
            />
          </View>
        </View>
      )}
    </KartuDetail>
  );
}

function Ukuran({ atas, bawah }: { atas: string; bawah: string }) {
  return (
    <View style={gaya.ukuran}>
      <Text variant="label" style={[gaya.tebal, gaya.angka]}>
        {atas}
      </Text>
      <Text variant="keterangan" style={gaya.angka}>
        {bawah}
      </Text>
    </View>
  );
}

function BarisSegmen({ segmen }: { segmen: SegmenPenyulang }) {
  if (segmen.jtm) return <BarisTerpetakan segmen={segmen} />;
  return (
    <View style={gaya.baris}>
      <View style={gaya.urutan} />
      <Text
        variant="label"
        warna="redup"
        numberOfLines={2}
        style={[gaya.isi, gaya.teks, { paddingLeft: jorokPohon(0) }]}
      >
        {segmen.nama}
      </Text>
      <Text variant="keterangan" style={gaya.teks}>
        Belum dipetakan
      </Text>
      <View style={gaya.panah} />
    </View>
  );
}

/** How a segment hangs on the network. */
function hubungan({ induk, lanjutan, jtm }: SegmenTerpetakan): string {
  if (!induk) return 'Pangkal penyulang';
  const asal = induk.lainZona
    ? `↳ dari ${rangkai([induk.segmen, induk.zona && namaZona(induk.zona)])}`
    : lanjutan
      ? 'Lanjutan'
      : 'Cabang';
  const { dariPangkalMeter: dari, rantaiUtuh } = jtm;
  return rangkai([
    asal,
    dari !== undefined && `${rantaiUtuh === false ? '≥ ' : ''}${formatPanjang(dari)} dari pangkal`,
  ]);
}

function BarisTerpetakan({ segmen }: { segmen: SegmenTerpetakan }) {
  const { kuning, abu } = useWarna();
  const { nama, jtm, induk, lanjutan, urutan, tingkat, pohon } = segmen;
  const mati = !beroperasi(jtm.statusOperasi) && (jtm.statusOperasi?.trim().toLowerCase() || 'tidak beroperasi');
  return (
    <Sentuh aria-label={`Buka aset JTM segmen ${nama}`} onPress={() => bukaSegmen(jtm.id)} style={gaya.baris}>
      <Text variant="keterangan" style={[gaya.urutan, gaya.angka]}>
        {urutan}
      </Text>
      <View style={gaya.isi}>
        <GarisPohon garis={pohon} tingkat={tingkat} tanda={induk && !lanjutan ? 'cabang' : 'lanjutan'} />
        <View style={[RUANG_POHON, { paddingLeft: jorokPohon(tingkat) }]}>
          <Text variant="label" numberOfLines={2} style={gaya.nama}>
            {nama}
          </Text>
          <Text variant="keterangan" numberOfLines={2} style={gaya.angka}>
            {mati ? <Text style={{ color: kuning[700] }}>{`${mati} · `}</Text> : null}
            {hubungan(segmen)}
          </Text>
        </View>
      </View>
      <View style={gaya.teks}>
        <Ukuran atas={formatPanjang(jtm.panjangMeter)} bawah={`${fmtAngka(jtm.jumlahTiang)} tiang`} />
      </View>
      <ChevronRight size={14} color={abu[400]} style={gaya.panah} />
    </Sentuh>
  );
}

const gaya = StyleSheet.create({
  // The connectors run from the row's top to its bottom, so there is no gap between rows.
  baris: { flexDirection: 'row', gap: spacing.sm, minHeight: TARGET_SENTUH },
  urutan: { width: 20, paddingTop: spacing.xs, textAlign: 'right' },
  isi: { flex: 1 },
  teks: { paddingVertical: spacing.xs },
  nama: { lineHeight: 16, fontWeight: '700' },
  tebal: { fontWeight: '700' },
  angka: { fontVariant: ['tabular-nums'] },
  ukuran: { alignItems: 'flex-end' },
  panah: { width: 14, alignSelf: 'center' },
  jumlah: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    marginTop: spacing.md,
    padding: spacing.md,
    borderRadius: radius.md,
  },
});
