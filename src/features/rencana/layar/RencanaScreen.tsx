import Plus from 'lucide-react-native/icons/plus';
import Tag from 'lucide-react-native/icons/tag';
import WifiOff from 'lucide-react-native/icons/wifi-off';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { EmptyState } from '@/components/daftar/EmptyState';
import { JarakKaca, LayarKaca } from '@/components/daftar/LayarKaca';
import { bisaPilihUlp, PemilihUlp, type UnitDipilih } from '@/components/daftar/PemilihUlp';
import { TEPI } from '@/components/daftar/ukuran';
import { LembarPilih } from '@/components/form/LembarPilih';
import { useAuth } from '@/shared/auth/store';
import { useTerhubung } from '@/shared/network/net';
import { Chip } from '@/shared/ui/Chip';
import { LayarHeader } from '@/shared/ui/header/LayarHeader';
import { StatusBarTema } from '@/shared/ui/StatusBarTema';
import { spacing } from '@/shared/ui/token';
import { Tombol } from '@/shared/ui/Tombol';
import { gabungTeks } from '@/shared/util/teks';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';
import { useHariIniWita } from '@/shared/util/use-hari-ini-wita';

import { bolehTulisRencana, rapikanNama } from '../aturan';
import { KalenderRencana } from '../bagian/KalenderRencana';
import { LembarRencana, SEMUA_TERTUTUP } from '../bagian/LembarRencana';
import { useJendelaRencana } from '../data';
import { isianBaru } from '../isian';
import { hariBerganti, jendelaKalender, kalenderAwal, labelBulan } from '../kalender';
import type { JendelaRencana, RencanaKerja } from '../rekaman';
import { warnaPekerjaan } from '../warna';

const SEMUA = { key: '', judul: 'Semua jenis' };
const KOSONG: JendelaRencana = { rencana: [], wilayah: { up3: [], ulp: [] }, pilihan: { pekerjaan: [], tim: [] } };

/** Which team works where, by month, week or day. Leaders write the plans. */
export function RencanaScreen() {
  const bolehTulis = useAuth(({ user }) => bolehTulisRencana(user?.role));
  const terhubung = useTerhubung();
  const hariIni = useHariIniWita();
  const [kalender, setKalender] = useState(() => kalenderAwal(hariIni));
  if (kalender.hariIni !== hariIni) setKalender(hariBerganti(kalender, hariIni));
  const [jenis, setJenis] = useState(SEMUA.key);
  const [memilihJenis, setMemilihJenis] = useState(false);
  const [ulp, setUlp] = useState<UnitDipilih | null>(null);
  const [terbuka, setTerbuka] = useState(SEMUA_TERTUTUP);
  const jendela = useJendelaRencana({
    ...jendelaKalender(kalender),
    ...(jenis && { pekerjaan: jenis }),
    ...(ulp && { ulp: ulp.key }),
  });
  const { rencana, wilayah, pilihan } = jendela.data ?? KOSONG;
  const lihat = useFungsiStabil((dilihat: RencanaKerja) => {
    setTerbuka({ dilihat, formulir: null });
    // A change saves the whole plan. Made from an old one, it would undo what others have changed since.
    void jendela.refetch();
  });

  const tambah = (
    <Tombol
      label="Tambah"
      aria-label="Tambah rencana"
      Icon={Plus}
      ukuran="kecil"
      disabled={!jendela.data}
      onPress={() => {
        const awal = isianBaru(kalender.hari, wilayah, ulp?.key ?? null);
        setTerbuka({ dilihat: null, formulir: { id: null, awal } });
      }}
    />
  );
  const chipJenis = (
    <Chip
      Icon={Tag}
      label={jenis ? rapikanNama(jenis) : SEMUA.judul}
      terpilih={jenis !== SEMUA.key}
      onPress={() => setMemilihJenis(true)}
    />
  );
  const saringan = bisaPilihUlp(wilayah.ulp, ulp)
    ? {
        atas: (
          <View style={gaya.chip}>
            {chipJenis}
            <PemilihUlp ulp={ulp} opsi={wilayah.ulp} onPilih={setUlp} />
          </View>
        ),
      }
    : { ujung: chipJenis };
  return (
    <LayarKaca
      header={
        <LayarHeader
          judul="Rencana Pekerjaan"
          subjudul={
            jendela.isLoading
              ? 'Memuat…'
              : gabungTeks(' · ', [jendela.data && `${rencana.length} rencana`, labelBulan(kalender.bulan)])
          }
          kembaliKe="/"
          aksi={bolehTulis && tambah}
        />
      }
    >
      <StatusBarTema />
      {terhubung ? (
        <KalenderRencana
          kalender={kalender}
          jendela={jendela}
          bolehTulis={bolehTulis}
          tersaring={jenis !== SEMUA.key || ulp !== null}
          {...saringan}
          onKalender={setKalender}
          onRencana={lihat}
        />
      ) : (
        <JarakKaca>
          <EmptyState
            Icon={WifiOff}
            title="Rencana butuh koneksi"
            subtitle="Rencana pekerjaan tidak ikut tersalin ke HP, jadi kalendernya tidak bisa dibuka tanpa sinyal. Laporan yang sudah diunduh tetap bisa dibaca seperti biasa."
          />
        </JarakKaca>
      )}
      <LembarPilih
        judul="Jenis Pekerjaan"
        visible={memilihJenis}
        onClose={() => setMemilihJenis(false)}
        opsi={[
          SEMUA,
          ...pilihan.pekerjaan.map((key) => ({ key, judul: rapikanNama(key), warna: warnaPekerjaan(key) })),
        ]}
        terpilih={jenis}
        onPilih={setJenis}
      />
      <LembarRencana
        terbuka={terbuka}
        rencana={rencana}
        wilayah={wilayah}
        pilihan={pilihan}
        bolehTulis={bolehTulis}
        onUbah={setTerbuka}
      />
    </LayarKaca>
  );
}

const gaya = StyleSheet.create({
  chip: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.md, paddingHorizontal: TEPI },
});
