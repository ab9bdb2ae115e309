import Download from 'lucide-react-native/icons/download';
import ListIcon from 'lucide-react-native/icons/list';
import ListChecks from 'lucide-react-native/icons/list-checks';
import MapIcon from 'lucide-react-native/icons/map';
import { ActivityIndicator, StyleSheet, View } from 'react-native';

import { TombolModeDaftar } from '@/components/daftar/Baris';
import { StatusPill } from '@/components/daftar/RekapFilterBar';
import { TombolSegarkan, type Segar } from '@/components/daftar/segar';
import { TabBar } from '@/components/daftar/TabBar';
import { TombolFilterAtas } from '@/components/daftar/TombolHeader';
import { JARAK, TEPI, TINGGI_TOMBOL_HEADER } from '@/components/daftar/ukuran';
import { KotakCari } from '@/components/form/KotakCari';
import type { ModeDaftar } from '@/shared/dashboard/use-mode';
import { GulirSamping } from '@/shared/ui/GulirSamping';
import { LayarHeader } from '@/shared/ui/header/LayarHeader';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';
import { TombolIkon } from '@/shared/ui/Tombol';
import { alihDiDaftar } from '@/shared/util/alih';
import { fmtAngka } from '@/shared/util/angka';

import type { UnduhTugas } from '../../data/unduh';
import type { JumlahKelompok, KelompokTugas } from '../../tugas/aturan';
import { jumlahDimensiAktif, kueriCari, type SaringanTugas, type TugasTersaring } from '../../tugas/saringan';
import { labelStatusTampil, STATUS_TAMPIL_DIKENAL, type StatusTampil } from '../../tugas/status';
import { WARNA_STATUS_TAMPIL } from '../../warna';

const LABEL_KELOMPOK: Record<KelompokTugas, string> = { GARDU: 'Gardu', JARINGAN: 'Jaringan' };

export type TampilanKotak = 'daftar' | 'peta';

interface KepalaKotakProps {
  kelompok: KelompokTugas;
  semuaKelompok: readonly KelompokTugas[];
  jumlah: JumlahKelompok;
  onKelompok: (kelompok: KelompokTugas) => void;
  saringan: SaringanTugas;
  onSaringan: (saringan: SaringanTugas) => void;
  hasil: TugasTersaring;
  tampilan: TampilanKotak;
  onTampilan: (tampilan: TampilanKotak) => void;
  mode: ModeDaftar;
  onMode: (mode: ModeDaftar) => void;
  unduh: UnduhTugas;
  segar: Segar;
  onFilter: () => void;
  /** Begins choosing several tasks. Absent for those who can't, and while they are choosing. */
  onPilih?: () => void;
}

/** The header of the task box: what to show, and how. */
export function KepalaKotak(props: KepalaKotakProps) {
  const { kelompok, semuaKelompok, jumlah, onKelompok, saringan, onSaringan, hasil, tampilan, mode, onMode } = props;
  const total = jumlah[kelompok] ?? 0;
  const mencari = kueriCari(saringan) !== '';
  return (
    <>
      <LayarHeader judul="Work Order" kembaliKe="/" aksi={<Aksi {...props} />} />
      {semuaKelompok.length > 1 && (
        <TabBar
          tab={kelompok}
          onChange={(key) => onKelompok(key as KelompokTugas)}
          semua={semuaKelompok.map((satu) => ({ key: satu, label: LABEL_KELOMPOK[satu], jumlah: jumlah[satu] }))}
        />
      )}
      <View style={gaya.cari}>
        <KotakCari
          value={saringan.search}
          onChangeText={(search) => onSaringan({ ...saringan, search })}
          placeholder="Cari kode, objek, wilayah, jenis…"
          style={gaya.melebar}
          gayaKotak={gaya.kotakCari}
        />
        {props.onPilih && tampilan === 'daftar' && (
          <TombolIkon
            Icon={ListChecks}
            label="Pilih banyak tugas untuk aksi massal"
            rupa="garis"
            sisi={36}
            ukuranIkon={16}
            onPress={props.onPilih}
          />
        )}
        <TombolModeDaftar mode={mode} onChange={onMode} />
      </View>
      {mencari && (
        <Text variant="keterangan" style={gaya.keterangan}>
          {`${fmtAngka(hasil.daftar.length)} hasil dari ${fmtAngka(total)}`}
        </Text>
      )}
      <PilStatus
        saringan={saringan}
        onSaringan={onSaringan}
        hasil={hasil}
        total={mencari ? hasil.daftar.length : total}
      />
    </>
  );
}

function Aksi({ saringan, onFilter, tampilan, onTampilan, unduh, segar }: KepalaKotakProps) {
  const { aksen } = useWarna();
  const kePeta = tampilan === 'daftar';
  return (
    <View style={gaya.aksi}>
      <TombolSegarkan segar={segar} />
      <TombolFilterAtas
        label="Filter wilayah"
        jumlah={jumlahDimensiAktif(saringan)}
        accent={aksen}
        onPress={onFilter}
      />
      <TombolIkon
        Icon={kePeta ? MapIcon : ListIcon}
        label={kePeta ? 'Tampilkan peta' : 'Tampilkan daftar'}
        sisi={TINGGI_TOMBOL_HEADER}
        ukuranIkon={18}
        onPress={() => onTampilan(kePeta ? 'peta' : 'daftar')}
      />
      {unduh.boleh && <TombolUnduh {...unduh} />}
    </View>
  );
}

function TombolUnduh({ kemajuan: { running, done, total }, sibuk, terhubung, tanya }: UnduhTugas) {
  const { aksen, sekunder } = useWarna();
  return (
    <Sentuh aria-label="Simpan offline" disabled={sibuk || !terhubung} onPress={tanya} style={gaya.unduh}>
      {running ? (
        <>
          <ActivityIndicator size="small" color={aksen} />
          <Text variant="keterangan" warna="aksen" style={gaya.kemajuan}>{`${done}/${total}`}</Text>
        </>
      ) : (
        <Download size={18} color={sekunder} />
      )}
    </Sentuh>
  );
}

interface PilStatusProps extends Pick<KepalaKotakProps, 'saringan' | 'onSaringan' | 'hasil'> {
  total: number;
}

function PilStatus({ saringan, onSaringan, hasil: { jumlahStatus }, total }: PilStatusProps) {
  const { aksen } = useWarna();
  const { status } = saringan;
  const alih = (satu: StatusTampil) => onSaringan({ ...saringan, status: alihDiDaftar(status, satu) });
  return (
    <GulirSamping contentContainerStyle={gaya.pil}>
      <StatusPill
        label="Semua"
        count={total}
        color={aksen}
        active={status.length === 0}
        onPress={() => onSaringan({ ...saringan, status: [] })}
      />
      {STATUS_TAMPIL_DIKENAL.filter((satu) => jumlahStatus.has(satu) || status.includes(satu)).map((satu) => (
        <StatusPill
          key={satu}
          label={labelStatusTampil(satu)}
          count={jumlahStatus.get(satu) ?? 0}
          color={WARNA_STATUS_TAMPIL[satu].fg}
          active={status.includes(satu)}
          onPress={() => alih(satu)}
        />
      ))}
    </GulirSamping>
  );
}

const gaya = StyleSheet.create({
  aksi: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm, marginRight: TEPI - spacing.xl },
  unduh: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.xs,
    minWidth: TINGGI_TOMBOL_HEADER,
    height: TINGGI_TOMBOL_HEADER,
    borderRadius: radius.full,
  },
  kemajuan: { fontWeight: '700', fontVariant: ['tabular-nums'] },
  cari: { flexDirection: 'row', alignItems: 'center', gap: spacing.md, paddingHorizontal: TEPI, paddingBottom: JARAK },
  melebar: { flex: 1 },
  kotakCari: { minHeight: 44 },
  keterangan: { paddingHorizontal: TEPI + spacing.xs, paddingBottom: spacing.sm },
  pil: { gap: spacing.sm, paddingHorizontal: TEPI, paddingBottom: JARAK },
});
