import { router } from 'expo-router';
import ListChecks from 'lucide-react-native/icons/list-checks';
import Lock from 'lucide-react-native/icons/lock';
import Plus from 'lucide-react-native/icons/plus';
import Sparkles from 'lucide-react-native/icons/sparkles';
import WifiOff from 'lucide-react-native/icons/wifi-off';
import X from 'lucide-react-native/icons/x';
import { useCallback, useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { DaftarSeksi } from '@/components/daftar/DaftarSeksi';
import { EmptyState } from '@/components/daftar/EmptyState';
import { LayarKaca } from '@/components/daftar/LayarKaca';
import { PitaGalat, TombolSegarkan, type Segar } from '@/components/daftar/segar';
import { JARAK, TEPI } from '@/components/daftar/ukuran';
import { useAuth } from '@/shared/auth/store';
import { useOnline } from '@/shared/network/net';
import { Chip } from '@/shared/ui/Chip';
import { GulirSamping } from '@/shared/ui/GulirSamping';
import { LayarHeader } from '@/shared/ui/header/LayarHeader';
import { KeadaanMemuat } from '@/shared/ui/Keadaan';
import { KotakPesan } from '@/shared/ui/KotakPesan';
import { setelahSheetTertutup } from '@/shared/ui/sheet/antrean-sheet';
import { StatusBarTema } from '@/shared/ui/StatusBarTema';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { Tombol, TombolIkon } from '@/shared/ui/Tombol';
import { fmtAngka } from '@/shared/util/angka';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import { BarisBilah, BilahBawah } from '../bagian/BilahBawah';
import { LayarTanpaAkses } from '../bagian/LayarTanpaAkses';
import { KartuUsulan } from '../bagian/usulan/KartuUsulan';
import { LembarRinci } from '../bagian/usulan/LembarRinci';
import { pesanGalatWo } from '../data/galat';
import { labelJenisWo } from '../jenis';
import { LABEL_PRIORITAS_WO } from '../status';
import { formatTenggat } from '../teks';
import {
  alihUsulan,
  awalBuatWoDariUsulan,
  bisaPilihUsulan,
  bolehUsulanWo,
  hitungUsulan,
  MAKS_PILIH_USULAN,
  MODUL_USULAN,
  saringUsulan,
  URUT_PRIORITAS_USULAN,
  type DaftarUsulanWo,
  type SaringanUsulan,
  type UsulanWo,
} from '../usulan/aturan';
import { useUsulanWo } from '../usulan/data';
import { titipAwalBuatWo } from '../usulan/titipan';

const KEMBALI_KE = '/wo-gardu';
const RUANG_BILAH = 160;
const RUANG_BIASA = 40;
const KOSONG: readonly UsulanWo[] = [];

/** The work orders that the server proposes, from the load measurements of substations. */
export function UsulanWoScreen() {
  const boleh = useAuth(({ user }) => bolehUsulanWo(user?.role));
  if (boleh) return <IsiUsulan />;
  return (
    <LayarTanpaAkses
      layar="Usulan WO"
      kembaliKe={KEMBALI_KE}
      Icon={Lock}
      pesan="Usulan WO hanya untuk TL ULP, TL UP3, Koordinator, dan Admin."
    />
  );
}

/** Opens the form that makes work orders, filled from these proposals. */
function bukaBuat(daftar: readonly UsulanWo[]): void {
  const awal = awalBuatWoDariUsulan(daftar);
  if (awal) router.push({ pathname: '/work-order/buat', params: { awal: titipAwalBuatWo(awal) } });
}

/** The chosen proposals in the order of the taps. One that the server no longer lists is no longer chosen. */
function usePilihan(rows: readonly UsulanWo[]) {
  const [kunci, setKunci] = useState<readonly string[]>([]);
  const pilihan = useMemo(() => kunci.flatMap((satu) => rows.find((b) => b.kunci === satu) ?? []), [kunci, rows]);
  return { pilihan, pilih: (daftar: readonly UsulanWo[]) => setKunci(daftar.map((b) => b.kunci)) };
}

function IsiUsulan() {
  const { abu } = useWarna();
  const online = useOnline();
  const kueri = useUsulanWo();
  const { data, isLoading, isFetching, refetch } = kueri;
  const semua = data?.rows ?? KOSONG;
  const [saringan, setSaringan] = useState<SaringanUsulan>({ modul: null, prioritas: null });
  const rows = useMemo(() => saringUsulan(semua, saringan), [semua, saringan]);
  const [modePilih, setModePilih] = useState(false);
  const { pilihan, pilih } = usePilihan(semua);
  const [terbuka, setTerbuka] = useState<UsulanWo | null>(null);
  const galat = pesanGalatWo(kueri, 'usulan WO');
  const muatUlang = useFungsiStabil(() => void refetch());
  const segar = useMemo(
    () => ({ berjalan: isFetching && !isLoading, mulai: muatUlang }),
    [isFetching, isLoading, muatUlang],
  );
  const ketuk = useFungsiStabil((b: UsulanWo) => (modePilih ? pilih(alihUsulan(pilihan, b)) : setTerbuka(b)));

  function selesaiMemilih() {
    pilih([]);
    setModePilih(false);
  }
  /** What the sheet opens comes after it has gone. */
  function sesudahLembar(lanjut: () => void) {
    setTerbuka(null);
    setelahSheetTertutup(lanjut);
  }

  return (
    <LayarKaca
      latar={abu[100]}
      header={
        <>
          <LayarHeader
            judul="Usulan WO"
            subjudul={data ? subjudul(data, rows.length) : 'Dari pengukuran gardu'}
            kembaliKe={KEMBALI_KE}
            aksi={
              <>
                <TombolSegarkan segar={segar} />
                {rows.length > 0 && !modePilih && (
                  <Tombol
                    label="Pilih"
                    aria-label="Pilih beberapa gardu sejenis"
                    Icon={ListChecks}
                    rupa="polos"
                    ukuran="kecil"
                    onPress={() => setModePilih(true)}
                  />
                )}
              </>
            }
          />
          <BilahSaring
            semua={semua}
            saringan={saringan}
            onUbah={(baru) => {
              setSaringan(baru);
              pilih([]);
            }}
          />
          {!online ? (
            <View style={gaya.pita}>
              <KotakPesan
                nada="pending"
                Icon={WifiOff}
                pesan="Tidak ada koneksi — usulan hanya bisa dimuat saat online."
              />
            </View>
          ) : galat ? (
            <View style={gaya.pita}>
              <PitaGalat pesan={galat} segar={segar} />
            </View>
          ) : null}
        </>
      }
    >
      <StatusBarTema />
      <DaftarUsulan
        rows={rows}
        modePilih={modePilih}
        pilihan={pilihan}
        segar={segar}
        kosong={semua.length === 0}
        memuat={isLoading}
        // Without an answer nobody knows whether there are any.
        terjawab={data !== undefined}
        saringan={JSON.stringify(saringan)}
        onKetuk={ketuk}
      />
      {modePilih && (
        <BilahPilihUsulan
          pilihan={pilihan}
          onTutup={selesaiMemilih}
          onLepas={() => pilih([])}
          onBuat={() => {
            bukaBuat(pilihan);
            selesaiMemilih();
          }}
        />
      )}
      <LembarRinci
        b={terbuka}
        online={online}
        onClose={() => setTerbuka(null)}
        onBuat={(b) => sesudahLembar(() => bukaBuat([b]))}
        onLihatGardu={(id) => sesudahLembar(() => router.push({ pathname: '/gardu/[id]', params: { id } }))}
      />
    </LayarKaca>
  );
}

function subjudul({ rows, sejak }: DaftarUsulanWo, tampil: number): string {
  const jumlah = tampil === rows.length ? fmtAngka(tampil) : `${fmtAngka(tampil)} dari ${fmtAngka(rows.length)}`;
  return `${jumlah} usulan · ukur sejak ${formatTenggat(sejak) ?? ''}`;
}

interface BilahSaringProps {
  semua: readonly UsulanWo[];
  saringan: SaringanUsulan;
  onUbah: (saringan: SaringanUsulan) => void;
}

function BilahSaring({ semua, saringan, onUbah }: BilahSaringProps) {
  const { garis } = useWarna();
  const { modul, prioritas } = saringan;
  const jumlah = hitungUsulan(semua, saringan);
  return (
    <GulirSamping contentContainerStyle={gaya.saring}>
      <ChipSaring label="Semua jenis" aktif={!modul} onPress={() => onUbah({ ...saringan, modul: null })} />
      {MODUL_USULAN.map((satu) => (
        <ChipSaring
          key={satu}
          label={labelJenisWo(satu)}
          jumlah={jumlah.modul(satu)}
          aktif={modul === satu}
          onPress={() => onUbah({ ...saringan, modul: modul === satu ? null : satu })}
        />
      ))}
      <View style={[gaya.sekat, { backgroundColor: garis }]} />
      {URUT_PRIORITAS_USULAN.map((satu) => (
        <ChipSaring
          key={satu}
          label={LABEL_PRIORITAS_WO[satu]}
          jumlah={jumlah.prioritas(satu)}
          aktif={prioritas === satu}
          onPress={() => onUbah({ ...saringan, prioritas: prioritas === satu ? null : satu })}
        />
      ))}
    </GulirSamping>
  );
}

interface ChipSaringProps {
  label: string;
  jumlah?: number;
  aktif: boolean;
  onPress: () => void;
}

function ChipSaring({ label, jumlah, aktif, onPress }: ChipSaringProps) {
  const { aksenIsi, teksDiAksen, redup } = useWarna();
  return (
    <Chip
      label={label}
      terpilih={aktif}
      warna={aktif ? teksDiAksen : undefined}
      ujung={
        jumlah !== undefined && (
          <Text variant="keterangan" style={{ color: aktif ? teksDiAksen : redup }}>
            {fmtAngka(jumlah)}
          </Text>
        )
      }
      style={aktif && { backgroundColor: aksenIsi, borderColor: aksenIsi }}
      onPress={onPress}
    />
  );
}

interface DaftarUsulanProps {
  rows: readonly UsulanWo[];
  /** The server proposes nothing at all. */
  kosong: boolean;
  memuat: boolean;
  terjawab: boolean;
  segar: Segar;
  saringan: string;
  modePilih: boolean;
  pilihan: readonly UsulanWo[];
  onKetuk: (b: UsulanWo) => void;
}

const kunciUsulan = ({ kunci }: UsulanWo) => kunci;

function DaftarUsulan(props: DaftarUsulanProps) {
  const { rows, kosong, memuat, terjawab, segar, saringan, modePilih, pilihan, onKetuk } = props;
  const seksi = useMemo(() => (rows.length > 0 ? [{ title: '', data: rows }] : []), [rows]);
  const baris = useCallback(
    (b: UsulanWo) => (
      <KartuUsulan
        b={b}
        modePilih={modePilih}
        dipilih={pilihan.includes(b)}
        bisaPilih={bisaPilihUsulan(b, pilihan)}
        onKetuk={onKetuk}
      />
    ),
    [modePilih, pilihan, onKetuk],
  );
  function pengganti() {
    if (memuat) return <KeadaanMemuat />;
    if (!terjawab) return null;
    return (
      <EmptyState
        Icon={Sparkles}
        variant="compact"
        title={kosong ? 'Tidak ada usulan WO' : 'Tidak ada yang cocok'}
        subtitle={
          kosong
            ? 'Usulan muncul dari pengukuran Siang/Malam yang disetujui: unbalance > 20 % di kedua waktu, beban > 100 %, atau tegangan turun > 10 %.'
            : 'Longgarkan saringan jenis atau prioritas.'
        }
      />
    );
  }
  return (
    <DaftarSeksi
      seksi={seksi}
      kunci={kunciUsulan}
      baris={baris}
      terpisah
      saringan={saringan}
      segar={segar}
      ruangBawah={modePilih ? RUANG_BILAH : RUANG_BIASA}
      ListEmptyComponent={pengganti()}
    />
  );
}

interface BilahPilihUsulanProps {
  pilihan: readonly UsulanWo[];
  onTutup: () => void;
  onLepas: () => void;
  onBuat: () => void;
}

function BilahPilihUsulan({ pilihan, onTutup, onLepas, onBuat }: BilahPilihUsulanProps) {
  const [pertama] = pilihan;
  const jumlah = fmtAngka(pilihan.length);
  return (
    <BilahBawah>
      <BarisBilah>
        <TombolIkon Icon={X} label="Selesai memilih" onPress={onTutup} />
        <Text variant="label" style={gaya.melebar}>
          {pertama
            ? `${jumlah} dipilih · ${labelJenisWo(pertama.modul)}`
            : `Satu jenis WO, maks. ${MAKS_PILIH_USULAN} gardu`}
        </Text>
        {pertama && <Tombol label="Lepas" rupa="polos" ukuran="kecil" onPress={onLepas} />}
      </BarisBilah>
      <Tombol label={pertama ? `Buat ${jumlah} WO` : 'Buat WO'} Icon={Plus} disabled={!pertama} onPress={onBuat} />
    </BilahBawah>
  );
}

const gaya = StyleSheet.create({
  pita: { paddingHorizontal: TEPI, paddingBottom: JARAK },
  saring: { alignItems: 'center', gap: spacing.sm, paddingHorizontal: TEPI, paddingBottom: JARAK },
  sekat: { width: 1, height: 24 },
  melebar: { flex: 1 },
});
