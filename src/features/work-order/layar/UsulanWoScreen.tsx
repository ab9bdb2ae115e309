import { router } from 'expo-router';
import ListChecks from 'lucide-react-native/icons/list-checks';
import Lock from 'lucide-react-native/icons/lock';
import Plus from 'lucide-react-native/icons/plus';
import WifiOff from 'lucide-react-native/icons/wifi-off';
import X from 'lucide-react-native/icons/x';
import { useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { LayarKaca } from '@/components/daftar/LayarKaca';
import { PitaGalat, TombolSegarkan, useSegarKueri } from '@/components/daftar/segar';
import { JARAK, TEPI } from '@/components/daftar/ukuran';
import { useAuth } from '@/shared/auth/store';
import { useOnline } from '@/shared/network/net';
import { LayarHeader } from '@/shared/ui/header/LayarHeader';
import { KotakPesan } from '@/shared/ui/KotakPesan';
import { setelahSheetTertutup } from '@/shared/ui/sheet/antrean-sheet';
import { useTahanSaatBergeser } from '@/shared/ui/SisaKetukan';
import { StatusBarTema } from '@/shared/ui/StatusBarTema';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { Tombol, TombolIkon } from '@/shared/ui/Tombol';
import { useTombolKembali } from '@/shared/ui/use-tombol-kembali';
import { fmtAngka } from '@/shared/util/angka';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import { BarisBilah, BilahBawah } from '../bagian/BilahBawah';
import { LayarTanpaAkses } from '../bagian/LayarTanpaAkses';
import { BilahSaring } from '../bagian/usulan/BilahSaring';
import { DaftarUsulan } from '../bagian/usulan/DaftarUsulan';
import { LembarRinci } from '../bagian/usulan/LembarRinci';
import { pesanGalatWo } from '../data/galat';
import { labelJenisWo } from '../jenis';
import { formatTenggat } from '../teks';
import {
  alihUsulan,
  awalBuatWoDariUsulan,
  bolehUsulanWo,
  MAKS_PILIH_USULAN,
  saringUsulan,
  type DaftarUsulanWo,
  type SaringanUsulan,
  type UsulanWo,
} from '../usulan/aturan';
import { useUsulanWo } from '../usulan/data';
import { titipAwalBuatWo } from '../usulan/titipan';

const KEMBALI_KE = '/wo-gardu';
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
  const { data, isLoading } = kueri;
  const segar = useSegarKueri(kueri);
  const semua = data?.rows ?? KOSONG;
  const [saringan, setSaringan] = useState<SaringanUsulan>({ modul: null, prioritas: null });
  const rows = useMemo(() => saringUsulan(semua, saringan), [semua, saringan]);
  const [modePilih, setModePilih] = useState(false);
  useTahanSaatBergeser(modePilih, rows.map(({ kunci }) => kunci).join(), saringan);
  const { pilihan, pilih } = usePilihan(semua);
  const [terbuka, setTerbuka] = useState<UsulanWo | null>(null);
  // A colleague has made its work order, or dismissed it: it must not be made twice.
  if (terbuka && data && !semua.some(({ kunci }) => kunci === terbuka.kunci)) setTerbuka(null);
  const ketuk = useFungsiStabil((b: UsulanWo) => (modePilih ? pilih(alihUsulan(pilihan, b)) : setTerbuka(b)));

  function selesaiMemilih() {
    pilih([]);
    setModePilih(false);
  }
  useTombolKembali(modePilih, selesaiMemilih);
  /** Closes the sheet, and goes on once it has gone. */
  function sesudahLembar(lanjut: () => void) {
    setTerbuka(null);
    setelahSheetTertutup(lanjut);
  }

  const galat = pesanGalatWo(kueri, 'usulan WO');
  const kabar = online ? (
    galat && <PitaGalat pesan={galat} segar={segar} />
  ) : (
    <KotakPesan nada="pending" Icon={WifiOff} pesan="Tidak ada koneksi — usulan hanya bisa dimuat saat online." />
  );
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
            semua={data?.rows}
            saringan={saringan}
            onUbah={(baru) => {
              setSaringan(baru);
              pilih([]);
            }}
          />
          {kabar && <View style={gaya.pita}>{kabar}</View>}
        </>
      }
    >
      <StatusBarTema />
      <DaftarUsulan
        rows={rows}
        modePilih={modePilih}
        pilihan={pilihan}
        segar={segar}
        semua={data?.rows}
        memuat={isLoading}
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
  melebar: { flex: 1 },
});
