/*
 * Draws the head of a session's detail screen from figures that the caller has already worked out.
 * The time, the target and the counts are turned into short texts here, and parts without content
 * are left out. The line about the length walked has its own component, which is used only when
 * there are segments with a length.
 */
import { StyleSheet, View } from 'react-native';

import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { gabungTeks } from '@/shared/util/teks';
import { formatWita } from '@/shared/util/wita';

import type { ringkasSesi } from '../../aturan/cakupan';
import { teksKms, type PanjangSesi } from '../../aturan/panjang';
import { labelTujuan } from '../../aturan/tujuan';
import { labelTier } from '../../aturan/ukur';
import type { DetailSesiServer } from '../../rekaman-server';
import { ChipStatusSesi } from '../hasil/ChipStatusSesi';

interface KartuSesiProps {
  sesi: DetailSesiServer;
  ringkas: ReturnType<typeof ringkasSesi>;
  /** How many findings the session has, with those that only the server knows. */
  jumlahTemuan: number;
  panjang: PanjangSesi;
  /** Where the shown copy comes from, unless it is fresh. */
  asal: string | null;
}

/** "Mulai 5 Mar 2024 09:05 · Selesai 5 Mar 2024 11:20". Of a late entry, nobody knows when the patrol was walked. */
function teksWaktu({ sumber, mulaiAt, selesaiAt }: DetailSesiServer['inspeksi']): string {
  // A missing time is passed on as null and does not reach `formatWita`. A session without
  // `selesaiAt` therefore gets no text for its end.
  const pukul = (kata: string, waktu: string | null) => waktu && `${kata} ${formatWita(waktu, { withTime: true })}`;
  // WEB marks the late entry. Its `mulaiAt` is shown as the time of recording, and `selesaiAt` is
  // not shown at all.
  return sumber === 'WEB'
    ? gabungTeks(' · ', ['Susulan', pukul('dicatat', mulaiAt)])
    : gabungTeks(' · ', [pukul('Mulai', mulaiAt), pukul('Selesai', selesaiAt)]);
}

/** The head of a session: its status, its target and its figures. */
export function KartuSesi({ sesi, ringkas, jumlahTemuan, panjang, asal }: KartuSesiProps) {
  const { permukaan, garisHalus } = useWarna();
  const { inspeksi, segmen } = sesi;
  // Counted from the segments of the server's record, whereas the count of segments in the same
  // line comes from `ringkas`.
  const terbukti = segmen.filter((satu) => satu.terbukti).length;
  const tujuan = labelTujuan(inspeksi);
  // Results and segments are named even at 0, the other two only above 0. With 5 results, 2
  // segments, none proven and 1 finding it reads "5 hasil · 2 segmen · 1 temuan".
  const hitungan = gabungTeks(' · ', [
    `${ringkas.hasil} hasil`,
    `${ringkas.segmen} segmen`,
    terbukti > 0 && `${terbukti} terbukti disusuri`,
    jumlahTemuan > 0 && `${jumlahTemuan} temuan`,
  ]);
  // Without a measured segment the line of lengths is skipped, and with it the division by the
  // full length.
  return (
    <View style={[gaya.kartu, { backgroundColor: permukaan, borderBottomColor: garisHalus }]}>
      <View style={gaya.baris}>
        <ChipStatusSesi status={inspeksi.status} />
        <Text variant="label">{labelTier(inspeksi.tier, inspeksi.alat)}</Text>
        <Text variant="keterangan" style={gaya.waktu}>
          {teksWaktu(inspeksi)}
        </Text>
      </View>
      {tujuan ? (
        <Text variant="isi" numberOfLines={2}>
          {'Tujuan '}
          <Text style={gaya.tebal}>{tujuan}</Text>
        </Text>
      ) : null}
      <Text variant="isi">{hitungan}</Text>
      {panjang.perSegmen.size > 0 && <BarisDisusuri panjang={panjang} />}
      {asal ? <Text variant="keterangan">{asal}</Text> : null}
    </View>
  );
}

function BarisDisusuri({ panjang: { totalDisusuri, totalPenuh } }: { panjang: PanjangSesi }) {
  // Needs a `totalPenuh` above 0. With 3 of 8 the share is 37.5 and shows as 38%; from 99.5 on it
  // already reads 100%.
  const persen = Math.round((totalDisusuri / totalPenuh) * 100);
  return (
    <Text variant="isi">
      {'Disusuri '}
      <Text style={gaya.tebal}>{teksKms(totalDisusuri)}</Text>
      {` dari ${teksKms(totalPenuh)} kms (${persen}%)`}
    </Text>
  );
}

const gaya = StyleSheet.create({
  kartu: { gap: 2, paddingVertical: spacing.md, paddingHorizontal: spacing.xl, borderBottomWidth: 1 },
  baris: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: spacing.lg },
  waktu: { fontVariant: ['tabular-nums'] },
  tebal: { fontWeight: '700' },
});
