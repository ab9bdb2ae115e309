import ChevronRight from 'lucide-react-native/icons/chevron-right';
import Gauge from 'lucide-react-native/icons/gauge';
import ImageOff from 'lucide-react-native/icons/image-off';
import Route from 'lucide-react-native/icons/route';
import Ruler from 'lucide-react-native/icons/ruler';
import Scale from 'lucide-react-native/icons/scale';
import TreePine from 'lucide-react-native/icons/tree-pine';
import TriangleAlert from 'lucide-react-native/icons/triangle-alert';
import Users from 'lucide-react-native/icons/users';
import Wrench from 'lucide-react-native/icons/wrench';
import Zap from 'lucide-react-native/icons/zap';
import { useMemo } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';

import { urlFotoEvidenGardu } from '@/features/gardu/foto';
import type { GarduEviden } from '@/features/gardu/rekaman';
import type { RuteKerja } from '@/shared/schemas/modul';
import type { Ikon } from '@/shared/ui/ikon';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';
import { gabungTeks } from '@/shared/util/teks';

import type { Ditunggu } from '../antrean/teks';
import { useDitunggu } from '../antrean/use-ditunggu';
import { LEBAR_FOTO_BARIS } from '../aturan';
import { useLaporIntip } from '../bagian/lembar/konteks';
import type { ItemRekap, TimRekap } from '../data/rekaman';
import type { KeadaanRekap } from '../data/rekap';
import { WARNA_FOKUS, warnaFokusTema } from '../warna';
import { kunciRekap, ringkasRekap, ruteModulRekap, statusRekap, teksRekap, urlFotoRekap, type Pembaca } from './aturan';
import { BarisLaporan } from './BarisLaporan';

/** By the folder of a record's screens. */
const IKON_MODUL: Readonly<Record<string, Ikon | undefined>> = {
  'pengukuran-gardu': Gauge,
  'penyeimbangan-gardu': Scale,
  'pemeliharaan-gardu': Wrench,
  'pemeliharaan-jtmr': Wrench,
  temuan: TriangleAlert,
  'inspeksi-rutin': Route,
  'inspeksi-gardu-laporan': Zap,
  'kms-row': Ruler,
  'eksekusi-row': TreePine,
  'eksekusi-p0': TreePine,
  'penebangan-ekstra': TreePine,
} satisfies Record<string, Ikon> & Record<RuteKerja, Ikon>;

/** A draft that isn't sent yet. */
export interface BarisDrafRekap {
  kunci: string;
  foto: string | null;
  jam: string | null;
  judul: string;
  info: string | null;
  lokasi: string | null;
  /** Opens the draft again. */
  onTekan: () => void;
}

export interface RekapHariIniProps extends Pembaca {
  draf: readonly BarisDrafRekap[];
  tim: TimRekap | null;
  items: readonly ItemRekap[];
  /** A filter has left some out. */
  dicari: boolean;
  keadaan: KeadaanRekap;
  /** How many reports of the user are still on the phone. */
  menungguSinyal: number;
  eviden: ReadonlyMap<string, readonly GarduEviden[]>;
  onBuka: (item: ItemRekap) => void;
  onBukaAntrean: () => void;
  onBukaModul: (rute: string) => void;
}

/** What was handed in today, and what still waits on this phone. */
export function RekapHariIni(props: RekapHariIniProps) {
  const { draf, items } = props;
  return (
    <View>
      <DaftarDraf draf={draf} />
      {items.length === 0 ? <TanpaLaporan {...props} /> : <DaftarLaporan {...props} />}
    </View>
  );
}

function DaftarDraf({ draf }: { draf: readonly BarisDrafRekap[] }) {
  const { ungu } = warnaFokusTema(useWarna());
  if (draf.length === 0) return null;
  return (
    <View style={gaya.draf}>
      <Text variant="label" role="heading" style={{ color: ungu }}>
        Belum dikirim · {draf.length}
      </Text>
      <View>
        {draf.map(({ kunci, ...isi }, ke) => (
          <BarisLaporan
            key={kunci}
            {...isi}
            keadaan="Draf"
            warnaKeadaan={WARNA_FOKUS.ungu}
            label={`${isi.judul}, draf ${isi.jam ?? ''}. Lanjutkan draf`}
            pertama={ke === 0}
            awalKelompok={ke === 0}
            terakhir={ke === draf.length - 1}
          />
        ))}
      </View>
    </View>
  );
}

const PESAN_REKAP: Readonly<Record<Exclude<KeadaanRekap, 'memuat' | 'siap' | 'offline'>, string>> = {
  galat: 'Rekap gagal dimuat. Ketuk muat ulang di atas.',
  belumDidukung: 'Server belum mendukung rekap hari ini.',
};

function pesanKosong({ keadaan, dicari, tim }: RekapHariIniProps, ditunggu: Ditunggu): string | null {
  if (keadaan === 'memuat') return null;
  if (keadaan === 'offline') return `Rekap hari ini butuh ${ditunggu}.`;
  if (keadaan !== 'siap') return PESAN_REKAP[keadaan];
  if (dicari) return 'Tidak ada laporan yang cocok.';
  return tim ? 'Tim belum mengirim laporan hari ini.' : 'Belum ada laporan hari ini.';
}

function TanpaLaporan(props: RekapHariIniProps) {
  const { draf, tim } = props;
  const { aksen } = useWarna();
  const laporIntip = useLaporIntip();
  const pesan = pesanKosong(props, useDitunggu());
  return (
    <View onLayout={draf.length === 0 ? laporIntip : undefined} style={gaya.kosong}>
      {tim && <KepalaTim label={tim.label} keterangan={`${tim.anggota} akun`} />}
      {pesan === null ? (
        <ActivityIndicator color={aksen} />
      ) : (
        <Text variant="isi" warna="redup" style={gaya.pesan}>
          {pesan}
        </Text>
      )}
      <TautanMenunggu {...props} />
    </View>
  );
}

function KepalaTim({ label, keterangan }: { label: string; keterangan: string }) {
  const { redup } = warnaFokusTema(useWarna());
  return (
    <View style={gaya.tim}>
      <Users size={16} color={redup} />
      <Text variant="label" numberOfLines={1} style={gaya.namaTim}>
        {label}
      </Text>
      <Text variant="keterangan">{keterangan}</Text>
    </View>
  );
}

function TautanMenunggu({ menungguSinyal, onBukaAntrean }: RekapHariIniProps) {
  const { amber } = warnaFokusTema(useWarna());
  const ditunggu = useDitunggu();
  if (menungguSinyal === 0) return null;
  return (
    <Sentuh onPress={onBukaAntrean} style={gaya.tautan}>
      <Text variant="label" style={{ color: amber }}>
        {menungguSinyal} laporan menunggu {ditunggu}
      </Text>
      <ChevronRight size={15} color={amber} />
    </Sentuh>
  );
}

function DaftarLaporan(props: RekapHariIniProps) {
  const { draf, items, tim, onBukaModul } = props;
  const palet = useWarna();
  const { jenis, status, petugas } = useMemo(() => ringkasRekap(items), [items]);
  return (
    <>
      <View style={gaya.ringkasan}>
        {tim && <KepalaTim label={tim.label} keterangan={`${items.length} laporan · ${petugas} petugas`} />}
        <View style={gaya.jenis}>
          {jenis.map((satu) => (
            <Sentuh
              key={satu.label}
              aria-label={`Buka ${satu.label}, ${satu.jumlah} laporan hari ini`}
              onPress={() => onBukaModul(ruteModulRekap(satu))}
              style={[gaya.satuJenis, { backgroundColor: palet.slate[100] }]}
            >
              <Text variant="label">
                {satu.label}{' '}
                <Text variant="keterangan" warna="petunjuk">
                  {satu.jumlah}
                </Text>
              </Text>
              <ChevronRight size={14} color={palet.pudar} />
            </Sentuh>
          ))}
        </View>
        <Text variant="keterangan" numberOfLines={1}>
          {status}
        </Text>
        <TautanMenunggu {...props} />
      </View>
      {items.map((item, ke) => (
        <BarisItem
          key={kunciRekap(item)}
          {...props}
          item={item}
          banyakJenis={jenis.length > 1}
          pertama={ke === 0 && draf.length === 0}
          awalKelompok={ke === 0}
          terakhir={ke === items.length - 1}
        />
      ))}
    </>
  );
}

interface BarisItemProps extends Pick<RekapHariIniProps, 'userId' | 'hariIni' | 'eviden' | 'onBuka'> {
  item: ItemRekap;
  /** The records are of several kinds, so each says what it is. */
  banyakJenis: boolean;
  pertama: boolean;
  awalKelompok: boolean;
  terakhir: boolean;
}

function BarisItem({ item, banyakJenis, eviden, onBuka, userId, hariIni, ...letak }: BarisItemProps) {
  const { judul, lokasi, penulis, jam } = teksRekap(item, { userId, hariIni });
  const { label: keadaan, warna } = statusRekap(item);
  const { asetGarduId, label, modul } = item;
  const fotoGardu = asetGarduId && urlFotoEvidenGardu(asetGarduId, eviden.get(asetGarduId), LEBAR_FOTO_BARIS);
  const info = gabungTeks(' · ', [banyakJenis && label, penulis]) || null;
  return (
    <BarisLaporan
      judul={judul}
      jam={jam}
      keadaan={keadaan}
      pertama={letak.pertama}
      awalKelompok={letak.awalKelompok}
      terakhir={letak.terakhir}
      foto={urlFotoRekap(item) ?? (fotoGardu || null)}
      Ikon={IKON_MODUL[modul] ?? ImageOff}
      warnaKeadaan={warna}
      // The third line is never empty while there is something to say.
      info={lokasi ? info : null}
      lokasi={lokasi || info}
      label={gabungTeks(', ', [label, judul, keadaan, jam])}
      onTekan={() => onBuka(item)}
    />
  );
}

const gaya = StyleSheet.create({
  draf: { gap: spacing.md, paddingBottom: spacing.xl },
  kosong: { alignItems: 'center', gap: spacing.lg, paddingVertical: spacing.xl },
  pesan: { textAlign: 'center' },
  tim: { flexDirection: 'row', alignItems: 'center', gap: spacing.md, alignSelf: 'stretch' },
  namaTim: { flex: 1, fontWeight: '700' },
  tautan: { flexDirection: 'row', alignItems: 'center', alignSelf: 'flex-start', gap: spacing.xs, minHeight: 32 },
  ringkasan: { gap: spacing.md, paddingBottom: spacing.lg },
  jenis: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.md },
  satuJenis: {
    minHeight: 32,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.xs,
    paddingLeft: spacing.lg,
    paddingRight: spacing.md,
    borderRadius: radius.pill,
  },
});
