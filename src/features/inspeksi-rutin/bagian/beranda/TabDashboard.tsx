/*
 * Shows a period's patrols as figures and as a chart over time, below the running session, the
 * refused submissions and the coverage of segments. The rows of the history go through `useDasbor`
 * once, and the object it returns is shared by the summary and the chart, so that both answer to
 * the same filters. The summary also holds the switch of scope and, for those who may use it, the
 * way to the late entry. Whether the history is known at all decides between figures and dashes,
 * and whether the chart appears.
 */
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import History from 'lucide-react-native/icons/history';
import { useEffect, useMemo } from 'react';
import { StyleSheet, View } from 'react-native';

import type { Segar } from '@/components/daftar/segar';
import { ChipSaringAktif } from '@/components/dasbor/ChipSaringAktif';
import { DeretStatistik } from '@/components/dasbor/DeretStatistik';
import { GrafikWaktu } from '@/components/dasbor/GrafikWaktu';
import { GulirDasbor } from '@/components/dasbor/GulirDasbor';
import { JudulBagian } from '@/components/dasbor/KartuDashboard';
import { useDasbor, type Dasbor } from '@/components/dasbor/use-dasbor';
import { useAuth } from '@/shared/auth/store';
import type { PeriodRange } from '@/shared/dashboard/periode';
import { useUlpScope } from '@/shared/dashboard/use-ulp-scope';
import { useTerhubung } from '@/shared/network/net';
import { Kartu } from '@/shared/ui/Kartu';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';
import { useBukaSekali } from '@/shared/ui/use-buka-sekali';
import { fmtAngka } from '@/shared/util/angka';

import { SALINAN_TERAKHIR } from '../../aturan/beranda';
import { ringkasPatroliBulan } from '../../aturan/cakupan';
import { DIMENSI_PATROLI, hasilPatroli, tanggalPatroli, ulpPatroli } from '../../daftar';
import { useSusulanDraft } from '../../data/draf-susulan';
import type { LingkupSesi, useRiwayatSesi } from '../../data/riwayat';
import type { SesiInspeksi } from '../../rekaman';
import type { KunjunganSegmen, RingkasanSesi } from '../../rekaman-server';
import { CakupanSegmenTier1 } from './CakupanSegmenTier1';
import { KartuSesiAktif } from './KartuSesiAktif';
import { PeringatanKirimGagal } from './PeringatanKirimGagal';
import { PilihCakupan, type PilihCakupanProps } from './PilihCakupan';

interface TabDashboardProps extends PilihCakupanProps {
  /**
   * Besides the rows it carries `belumDimuat`, `dariCache` and `galat`. These settle whether the
   * summary shows numbers, dashes or a note about the copy or the failure.
   */
  riwayat: ReturnType<typeof useRiwayatSesi>;
  aktif: SesiInspeksi | null;
  /** Null on the tier without coverage. */
  cakupanSegmen: { data: readonly KunjunganSegmen[] | undefined; memuat: boolean } | null;
  /** The user may record a past patrol here. */
  bolehSusulan: boolean;
  periode: { label: string; rentang: PeriodRange };
  segar: Segar;
}

/** Before the first answer, a 0 would say that there were no patrols. */
const diketahui = ({ belumDimuat, rows }: TabDashboardProps['riwayat']) =>
  !belumDimuat || rows.some(({ status }) => status !== 'DIBATALKAN');

/** The patrols of a period in figures, and on tier 1 the segments that are due. */
export function TabDashboard(props: TabDashboardProps) {
  const { riwayat, aktif, cakupanSegmen, cakupan, periode, segar } = props;
  const { isUp3Level } = useUlpScope();
  // This flag chooses the dimensions of the filters and the rows of the chart together. For an UP3
  // user who switches to "saya" it turns false: the set `semua` is used and the chart gets no
  // `baris`.
  const perUlp = isUp3Level && cakupan === 'wilayah';
  const d = useDasbor(riwayat.rows, DIMENSI_PATROLI[perUlp ? 'perUlp' : 'semua']);
  // The chart takes its items from here, while the figures use `tersaring`. The memo hangs on `d`,
  // so the array stays the same for as long as the hook returns the same object.
  const waktu = useMemo(() => d.kecuali('waktu'), [d]);
  return (
    <GulirDasbor segar={segar}>
      {aktif && <KartuSesiAktif sesi={aktif} />}
      <PeringatanKirimGagal />
      {cakupanSegmen && <CakupanSegmenTier1 cakupan={cakupanSegmen.data} memuat={cakupanSegmen.memuat} />}
      <Ringkasan {...props} d={d} />
      {diketahui(riwayat) && (
        <GrafikWaktu
          items={waktu}
          tanggal={tanggalPatroli}
          nilai={hasilPatroli}
          satuan="hasil"
          baris={perUlp ? ulpPatroli : undefined}
          rentang={periode.rentang}
          {...d.waktu}
        />
      )}
    </GulirDasbor>
  );
}

/**
 * Takes `d` from the parent and does not call `useDasbor` itself. A second call would part the
 * filters of the figures from those of the chart.
 */
function Ringkasan(props: TabDashboardProps & { d: Dasbor<RingkasanSesi> }) {
  const { d, riwayat, peran, cakupan, onCakupan, periode, bolehSusulan } = props;
  // The count is made over the filtered rows, so switching on one figure changes the others as
  // well.
  const jumlah = useMemo(() => ringkasPatroliBulan(d.tersaring, ''), [d]);
  const terhubung = useTerhubung();
  // While the history is unknown, the count is ignored and a dash is written. With `belumDimuat`
  // still true, one row that is not DIBATALKAN is enough for real numbers; if there are only
  // cancelled rows, the dash stays.
  const tulis = diketahui(riwayat) ? fmtAngka : () => '—';
  const wilayah = cakupan === 'wilayah';
  // Stands between the switch and the parent, so that the filter is released before the scope
  // changes. The other direction needs no such step, as the tile "Petugas" sets no filter.
  function gantiCakupan(baru: LingkupSesi): void {
    // That view lacks the figure with which the filter could be taken back.
    if (baru === 'wilayah') d.lepas('segmen');
    onCakupan(baru);
  }
  // The two notes exclude each other, since one needs the phone to be offline and the other
  // online. Offline with nothing known, neither appears and the dashes stand alone.
  return (
    <Kartu style={gaya.ringkasan}>
      <JudulBagian>{`Patroli ${wilayah ? peran.labelWilayah : 'saya'} · ${periode.label}`.toUpperCase()}</JudulBagian>
      <PilihCakupan peran={peran} cakupan={cakupan} onCakupan={gantiCakupan} />
      <ChipSaringAktif {...d.chips} />
      <DeretStatistik
        sel={[
          { label: 'Sesi', nilai: tulis(jumlah.sesi), onPress: d.reset },
          wilayah
            ? { label: 'Petugas', nilai: tulis(jumlah.petugas) }
            : { label: 'Segmen', nilai: tulis(jumlah.segmen), ...d.saklar('segmen', 'ya') },
          { label: 'Hasil', nilai: tulis(jumlah.hasil), ...d.saklar('hasil', 'ya') },
          { label: 'Temuan', nilai: tulis(jumlah.temuan), ...d.saklar('temuan', 'ya') },
        ]}
      />
      {/* The phone may have only some of the period's patrols. */}
      {riwayat.dariCache && !terhubung && diketahui(riwayat) && <Text variant="keterangan">{SALINAN_TERAKHIR}</Text>}
      {terhubung && !diketahui(riwayat) && riwayat.galat && <Text variant="keterangan">{riwayat.galat}</Text>}
      {bolehSusulan && <TautanSusulan />}
    </Kartu>
  );
}

/** Leads to the late entry, which may have been begun already. */
function TautanSusulan() {
  const { aksen, pudar } = useWarna();
  const buka = useBukaSekali();
  const userId = useAuth((state) => state.user?.id);
  const muat = useSusulanDraft((state) => state.muat);
  // A draft of another user on the same phone counts as 0. With neither a draft nor a user, both
  // ids are undefined and match, and the fallback still gives 0.
  const jumlah = useSusulanDraft(({ draft }) => (draft?.userId === userId ? (draft?.hasil.length ?? 0) : 0));
  // Loads the draft when the link appears and again after a change of user. If loading fails, the
  // link stays usable and shows what the store holds.
  useEffect(() => {
    // The screen of the late entry says what is wrong with its draft.
    if (userId) muat(userId).catch(() => {});
  }, [userId, muat]);

  // Both texts hang on the number of results. With 3 in the draft it offers to go on and says "3
  // hasil di draf, belum disimpan"; a draft without results looks the same as none. The route does
  // not change.
  return (
    <Kartu onPress={() => buka('/inspeksi-rutin/susulan')} style={gaya.susulan}>
      <History size={18} color={aksen} />
      <View style={gaya.penuh}>
        <Text variant="label" warna="aksen">
          {jumlah > 0 ? 'Lanjutkan susulan' : 'Catat susulan'}
        </Text>
        <Text variant="keterangan">
          {jumlah > 0 ? `${jumlah} hasil di draf, belum disimpan` : 'patroli hari lalu yang belum tercatat'}
        </Text>
      </View>
      <ChevronRight size={16} color={pudar} />
    </Kartu>
  );
}

const gaya = StyleSheet.create({
  ringkasan: { gap: spacing.md, padding: spacing.lg, borderRadius: radius.lg },
  susulan: { flexDirection: 'row', alignItems: 'center', gap: spacing.md, padding: spacing.md },
  penuh: { flex: 1 },
});
