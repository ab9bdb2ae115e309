/*
 * Draws the card for a session that is still running and leads the user back into it. The session
 * record is reduced on each render to a tier, a target label and three counts, and the layout is
 * built from those, so the card keeps no state and changes nothing in the record. Both home tabs
 * put it near the top when they are given an active session. A tap goes to the route that belongs
 * to the session's tier.
 */
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import Play from 'lucide-react-native/icons/play';
import { StyleSheet, View } from 'react-native';

import { LaporanIdLabel } from '@/components/sync/LaporanIdLabel';
import { Kartu } from '@/shared/ui/Kartu';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { fontSize, radius, spacing } from '@/shared/ui/token';
import { useBukaSekali } from '@/shared/ui/use-buka-sekali';
import { formatWita } from '@/shared/util/wita';

import { ruteSesiAktif } from '../../alamat';
import { ringkasSesi } from '../../aturan/cakupan';
import { labelTujuan } from '../../aturan/tujuan';
import { labelTier } from '../../aturan/ukur';
import { tierSesi, type SesiInspeksi } from '../../rekaman';
import { warnaInspeksi } from '../../warna';
import { ChipStatusSesi } from '../hasil/ChipStatusSesi';

/** The running session. A tap goes on with it. */
export function KartuSesiAktif({ sesi }: { sesi: SesiInspeksi }) {
  const palet = useWarna();
  const { aksen, aksenIsi, teksDiAksen } = warnaInspeksi(palet);
  const buka = useBukaSekali();
  // A session may still lack its `idLaporan`. The label then gets `pending` as true, so it can
  // tell a number that is awaited from one that is there.
  const { idLaporan, mulaiAt, status, hasil, alat } = sesi;
  // The tier picks the route of the tap as well as the label beside the tool. Taking both from
  // this one value keeps them in agreement.
  const tier = tierSesi(sesi);
  const tujuan = labelTujuan(sesi);
  // Counted from the results inside the record. With 2 segments, 5 results and 1 finding, the line
  // below reads "2 segmen · 5 hasil · 1 temuan".
  const ringkas = ringkasSesi(hasil);
  return (
    <Kartu
      aria-label="Lanjutkan sesi yang sedang berjalan"
      onPress={() => buka(ruteSesiAktif(tier))}
      style={[gaya.kartu, { borderColor: aksen }]}
    >
      <View style={gaya.baris}>
        <Play size={16} color={aksen} />
        <Text variant="subjudul" style={[gaya.penuh, { color: aksen }]}>
          Sesi sedang berjalan
        </Text>
        <ChipStatusSesi status={status} />
      </View>
      <Text variant="keterangan">{labelTier(tier, alat)}</Text>
      <View style={[gaya.baris, gaya.berlipat]}>
        <View style={gaya.melebar}>
          <LaporanIdLabel idLaporan={idLaporan} pending={!idLaporan} style={[gaya.kode, { color: palet.teks }]} />
        </View>
        <Text variant="keterangan">{`Mulai ${formatWita(mulaiAt, { withTime: true })}`}</Text>
      </View>
      {tujuan && (
        <Text variant="isi">
          {'Tujuan: '}
          <Text style={gaya.tebal}>{tujuan}</Text>
        </Text>
      )}
      <Text variant="isi">{`${ringkas.segmen} segmen · ${ringkas.hasil} hasil · ${ringkas.temuan} temuan`}</Text>
      <View style={[gaya.lanjut, { backgroundColor: aksenIsi }]}>
        <Text variant="subjudul" style={{ color: teksDiAksen }}>
          Lanjutkan sesi
        </Text>
        <ChevronRight size={18} color={teksDiAksen} />
      </View>
    </Kartu>
  );
}

/**
 * `melebar` may grow but keeps its natural width as its basis, unlike `penuh` with `flex: 1`. The
 * row with the number can wrap because of that; with a basis of 0 the number would be squeezed
 * instead.
 */
const gaya = StyleSheet.create({
  kartu: { gap: spacing.sm, padding: spacing.lg, borderRadius: radius.lg },
  baris: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  // With enlarged letters the start stands under the number.
  berlipat: { flexWrap: 'wrap', rowGap: 0 },
  melebar: { flexGrow: 1 },
  penuh: { flex: 1 },
  kode: { fontSize: fontSize.base, fontWeight: '600' },
  tebal: { fontWeight: '700' },
  lanjut: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.xs,
    marginTop: spacing.xs,
    borderRadius: radius.lg,
  },
});
