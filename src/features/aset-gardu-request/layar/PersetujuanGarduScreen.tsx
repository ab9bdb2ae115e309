import { router, type Href } from 'expo-router';
import Building from 'lucide-react-native/icons/building';
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import ClipboardCheck from 'lucide-react-native/icons/clipboard-check';
import Clock from 'lucide-react-native/icons/clock';
import PencilLine from 'lucide-react-native/icons/pencil-line';
import { memo, useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { DaftarSeksi } from '@/components/daftar/DaftarSeksi';
import { TEPI } from '@/components/daftar/ukuran';
import { galatKueri } from '@/shared/api/galat-kueri';
import { useAuth } from '@/shared/auth/store';
import { Chip, Lencana } from '@/shared/ui/Chip';
import { buatGaya } from '@/shared/ui/gaya';
import { GulirSamping } from '@/shared/ui/GulirSamping';
import { JudulLayar } from '@/shared/ui/header/JudulLayar';
import { useAtasIsiModal } from '@/shared/ui/header/tinggi';
import { Kartu } from '@/shared/ui/Kartu';
import { KeadaanKosong, KeadaanMemuat } from '@/shared/ui/Keadaan';
import { teksDiSolid } from '@/shared/ui/kontras';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';
import { teksTerisi } from '@/shared/util/teks';

import { bacaKolom } from '../aturan/banding';
import { bolehMemutuskan } from '../aturan/hak';
import { REQUEST_STATUSES, STATUS_LABEL_ID, type ModePengajuan, type RequestStatus } from '../aturan/model';
import { TANPA_KODE, teksTanggal } from '../aturan/rekap';
import { GagalMemuat } from '../bagian/daftar/keadaan';
import { PilStatusPengajuan } from '../bagian/StatusPengajuan';
import { useAntreanPengajuan } from '../data';
import type { AsetGarduRequestRow } from '../rekaman';
import { warnaStatusRequest, warnaUpdate } from '../warna';

const MENUNGGU: readonly RequestStatus[] = ['PENDING', 'REVISION'];

const countPendingRevision = (rows: readonly AsetGarduRequestRow[]) =>
  rows.filter(({ status }) => MENUNGGU.includes(status)).length;

const toggleStatus = (kini: readonly RequestStatus[], status: RequestStatus) =>
  REQUEST_STATUSES.filter((satu) => kini.includes(satu) !== (satu === status));

/** The requests for the substation register that wait for a decision. */
export function PersetujuanIndexScreen() {
  const boleh = useAuth(({ user }) => bolehMemutuskan(user?.role));
  return (
    <>
      <JudulLayar judul="Persetujuan Gardu" />
      {boleh ? (
        <Antrean />
      ) : (
        <KeadaanKosong
          Icon={ClipboardCheck}
          judul="Halaman khusus approver"
          pesan="Halaman ini hanya untuk role tertentu (ADMIN, TL UP3)."
        />
      )}
    </>
  );
}

const JUDUL: Readonly<Record<ModePengajuan, string>> = { create: 'Tambah Baru', update: 'Update Eksisting' };
const MODE = ['create', 'update'] as const;

function Antrean() {
  const { abu } = useWarna();
  const atas = useAtasIsiModal();
  const [mode, setMode] = useState<ModePengajuan>('create');
  const [dipilih, setDipilih] = useState<readonly RequestStatus[]>(MENUNGGU);
  const tambah = useAntreanPengajuan('create');
  const ubah = useAntreanPengajuan('update');
  const aktif = mode === 'create' ? tambah : ubah;
  const { data, isLoading, isPaused, isFetching } = aktif;
  const menunggu = {
    create: countPendingRevision(tambah.data?.request ?? []),
    update: countPendingRevision(ubah.data?.request ?? []),
  };
  const seksi = useMemo(() => {
    const rows = data?.request ?? [];
    return [{ title: '', data: rows.filter(({ status }) => dipilih.length === 0 || dipilih.includes(status)) }];
  }, [data, dipilih]);
  const baris = useMemo(() => (row: AsetGarduRequestRow) => <RequestRow mode={mode} row={row} />, [mode]);
  const handleRefresh = () => Promise.all([tambah.refetch(), ubah.refetch()]);

  function kosong() {
    if (!data && (galatKueri(aktif) !== null || isPaused)) {
      return <GagalMemuat onCobaLagi={() => void handleRefresh()} />;
    }
    if (isLoading) return <KeadaanMemuat pesan="Memuat antrian..." />;
    return (
      <KeadaanKosong
        Icon={ClipboardCheck}
        judul="Belum ada pengajuan"
        pesan={
          dipilih.length > 0
            ? 'Tidak ada request yg cocok dengan filter status di tab ini.'
            : 'Tab ini belum menerima pengajuan apapun.'
        }
      />
    );
  }

  return (
    <View style={[gaya.layar, { paddingTop: atas + spacing.md }]}>
      <View role="tablist" style={[gaya.segmen, { backgroundColor: abu[200] }]}>
        {MODE.map((satu) => (
          <SegmentTab
            key={satu}
            label={JUDUL[satu]}
            active={satu === mode}
            badge={menunggu[satu]}
            onPress={() => setMode(satu)}
          />
        ))}
      </View>
      <PilihanStatus dipilih={dipilih} onAlih={(status) => setDipilih((kini) => toggleStatus(kini, status))} />
      <DaftarSeksi
        seksi={seksi}
        baris={baris}
        terpisah
        saringan={`${mode} ${dipilih.join()}`}
        segar={{ berjalan: isFetching && !isLoading && !isPaused, mulai: handleRefresh }}
        ListEmptyComponent={kosong()}
      />
    </View>
  );
}

interface SegmentTabProps {
  label: string;
  active: boolean;
  badge: number;
  onPress: () => void;
}

function SegmentTab({ label, active, badge, onPress }: SegmentTabProps) {
  const palet = useWarna();
  const gayaSegmen = gayaTab(palet);
  return (
    <Sentuh role="tab" aria-selected={active} onPress={onPress} style={[gayaSegmen.tab, active && gayaSegmen.aktif]}>
      <Text
        variant="label"
        warna={active ? 'teks' : 'redup'}
        numberOfLines={1}
        mengecil
        style={[gaya.labelTab, active && gayaSegmen.tebal]}
      >
        {label}
      </Text>
      {badge > 0 && (
        <Lencana
          label={badge > 99 ? '99+' : `${badge}`}
          warna={palet.teksDiAksen}
          style={{ backgroundColor: palet.bahayaIsi }}
        />
      )}
    </Sentuh>
  );
}

interface PilihanStatusProps {
  dipilih: readonly RequestStatus[];
  onAlih: (status: RequestStatus) => void;
}

function PilihanStatus({ dipilih, onAlih }: PilihanStatusProps) {
  const palet = useWarna();
  const warna = warnaStatusRequest(palet);
  return (
    <View>
      <GulirSamping contentContainerStyle={gaya.chip}>
        {REQUEST_STATUSES.map((status) => {
          const aktif = dipilih.includes(status);
          const { dot } = warna[status];
          const depan = aktif ? teksDiSolid(dot, palet.gelap) : undefined;
          return (
            <Chip
              key={status}
              label={STATUS_LABEL_ID[status]}
              terpilih={aktif}
              warna={depan}
              awal={<View style={[gaya.titik, { backgroundColor: depan ?? dot }]} />}
              style={aktif && { backgroundColor: dot, borderColor: dot }}
              onPress={() => onAlih(status)}
            />
          );
        })}
      </GulirSamping>
    </View>
  );
}

const RequestRow = memo(function RequestRow({ mode, row }: { mode: ModePengajuan; row: AsetGarduRequestRow }) {
  const palet = useWarna();
  const baru = mode === 'create';
  const Ikon = baru ? Building : PencilLine;
  const update = warnaUpdate(palet);
  const kode = teksTerisi(bacaKolom(row.payload, 'kodeGardu')) ?? (row.kodeGardu || TANPA_KODE);
  const sebelumnya = baru ? null : teksTerisi(bacaKolom(row.baseSnapshot, 'kodeGardu'));
  const buka = () =>
    router.push({ pathname: '/gardu/persetujuan/[mode]/[id]', params: { mode, id: row.id } } satisfies Href);
  return (
    <Kartu onPress={buka} style={gaya.kartu}>
      <View style={[gaya.ikon, { backgroundColor: baru ? palet.hijau[50] : update.latar }]}>
        <Ikon size={20} color={baru ? palet.ok : update.ikon} />
      </View>
      <View style={gaya.isi}>
        <View style={[gaya.lajur, gaya.berlipat]}>
          <Text variant="subjudul" numberOfLines={1} style={gaya.melebar}>
            {kode}
          </Text>
          <PilStatusPengajuan status={row.status} />
        </View>
        {sebelumnya && (
          <Text variant="keterangan" numberOfLines={1} style={{ color: update.ikon }}>
            {`Update untuk: ${sebelumnya}`}
          </Text>
        )}
        <View style={gaya.lajur}>
          <Clock size={12} color={palet.redup} />
          <Text variant="keterangan" numberOfLines={1} style={gaya.judul}>
            {`${teksTanggal(row.createdAt) ?? '—'} · ${row.submittedByName || row.submittedByEmail || '—'}`}
          </Text>
        </View>
      </View>
      <ChevronRight size={18} color={palet.redup} />
    </Kartu>
  );
});

const gayaTab = buatGaya((palet) =>
  StyleSheet.create({
    tab: {
      flex: 1,
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'center',
      gap: spacing.sm,
      paddingHorizontal: spacing.xs,
      borderRadius: radius.md,
    },
    aktif: { backgroundColor: palet.gelap ? palet.kontrol : palet.permukaan },
    tebal: { fontWeight: '700' },
  }),
);

const gaya = StyleSheet.create({
  layar: { flex: 1, gap: spacing.md },
  segmen: { flexDirection: 'row', marginHorizontal: TEPI, padding: 2, borderRadius: radius.lg },
  labelTab: { flexShrink: 1 },
  chip: { gap: spacing.sm, paddingHorizontal: TEPI },
  titik: { width: 8, height: 8, borderRadius: 4 },
  kartu: { flexDirection: 'row', alignItems: 'center', gap: spacing.lg, padding: spacing.lg },
  ikon: { width: 40, height: 40, alignItems: 'center', justifyContent: 'center', borderRadius: radius.lg },
  isi: { flex: 1, gap: 2 },
  lajur: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  // The status goes under a code that would have to be cut short for it.
  berlipat: { flexWrap: 'wrap', rowGap: 2 },
  melebar: { flexGrow: 1 },
  judul: { flex: 1 },
});
