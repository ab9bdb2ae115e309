import Plus from 'lucide-react-native/icons/plus';
import Tag from 'lucide-react-native/icons/tag';
import TriangleAlert from 'lucide-react-native/icons/triangle-alert';
import WifiOff from 'lucide-react-native/icons/wifi-off';
import { useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { EmptyState } from '@/components/daftar/EmptyState';
import { DiBawahKaca, JarakKaca, LayarKaca } from '@/components/daftar/LayarKaca';
import { bisaPilihUlp, PemilihUlp, type UnitDipilih } from '@/components/daftar/PemilihUlp';
import { TEPI } from '@/components/daftar/ukuran';
import { LembarPilih } from '@/components/form/LembarPilih';
import { normalizeError } from '@/shared/api/client';
import { useAuth } from '@/shared/auth/store';
import { useTerhubung } from '@/shared/network/net';
import { Chip } from '@/shared/ui/Chip';
import { showDialog } from '@/shared/ui/dialog/dialog';
import { LayarHeader } from '@/shared/ui/header/LayarHeader';
import { KeadaanMemuat } from '@/shared/ui/Keadaan';
import { BottomSheet } from '@/shared/ui/sheet/BottomSheet';
import { StatusBarTema } from '@/shared/ui/StatusBarTema';
import { spacing } from '@/shared/ui/token';
import { Tombol } from '@/shared/ui/Tombol';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';
import { todayWita } from '@/shared/util/wita';

import { barisKartu, bolehTulisRencana, rapikanNama, rencanaPerHari } from '../aturan';
import { DaftarRencana } from '../bagian/DaftarRencana';
import { DetailRencana } from '../bagian/DetailRencana';
import { FormRencana } from '../bagian/FormRencana';
import { KepalaKalender } from '../bagian/KepalaKalender';
import { KisiHari } from '../bagian/KisiHari';
import { useJendelaRencana, useTulisRencana } from '../data';
import { isianBaru, isianDari, type IsiRencana } from '../isian';
import { jendelaKalender, kalenderAwal, labelBulan, petakBulan, petakMinggu, pilihHari } from '../kalender';
import type { JendelaRencana, RencanaKerja } from '../rekaman';
import { warnaPekerjaan } from '../warna';

const SEMUA = '';
const TANPA_WILAYAH: JendelaRencana['wilayah'] = { up3: [], ulp: [] };

/** Which team works where, by month, week or day. Leaders write the plans. */
export function RencanaScreen() {
  const bolehTulis = useAuth(({ user }) => bolehTulisRencana(user?.role));
  const terhubung = useTerhubung();
  const [kalender, setKalender] = useState(() => kalenderAwal(todayWita()));
  const [jenis, setJenis] = useState(SEMUA);
  const [ulp, setUlp] = useState<UnitDipilih | null>(null);
  const [memilihJenis, setMemilihJenis] = useState(false);
  const [dilihat, setDilihat] = useState<RencanaKerja | null>(null);
  const [formulir, setFormulir] = useState<{ id: string | null; awal: IsiRencana } | null>(null);
  const [gulirKe, setGulirKe] = useState<{ title: string } | null>(null);

  const jendela = jendelaKalender(kalender);
  const { data, isLoading, error, refetch } = useJendelaRencana({
    ...jendela,
    ...(jenis && { pekerjaan: jenis }),
    ...(ulp && { ulp: ulp.key }),
  });
  const { simpan, hapus } = useTulisRencana();
  const { bulan, hari } = kalender;
  const perHari = useMemo(() => {
    const semuaHari = [...new Set([...petakBulan(bulan), ...petakMinggu(hari)])].sort();
    return rencanaPerHari(data?.rencana ?? [], semuaHari);
  }, [data, bulan, hari]);

  const onHari = useFungsiStabil((dipilih: string) => {
    // In the month view a tap on a neighbouring month's day keeps the month.
    setKalender(kalender.tampilan === 'bulan' ? { ...kalender, hari: dipilih } : pilihHari(kalender, dipilih));
    if (kalender.tampilan === 'minggu') setGulirKe({ title: dipilih });
  });
  const wilayah = data?.wilayah ?? TANPA_WILAYAH;

  function konfirmasiHapus(rencana: RencanaKerja): void {
    const { kode, pekerjaan } = rencana;
    showDialog(
      'Hapus rencana?',
      `${kode} — ${rapikanNama(pekerjaan)} · ${barisKartu(rencana).atas}\n\nRencana yang dihapus tidak bisa dikembalikan.`,
      [
        { label: 'Batal', kind: 'cancel' },
        {
          label: 'Hapus',
          kind: 'destructive',
          onPress: () => void hapus.mulai(rencana).then((terhapus) => terhapus && setDilihat(null)),
        },
      ],
    );
  }
  async function simpanFormulir(isi: IsiRencana): Promise<void> {
    if (!formulir || !(await simpan.mulai(formulir.id, isi))) return;
    setFormulir(null);
    setDilihat(null);
  }

  const chipJenis = (
    <Chip
      Icon={Tag}
      label={jenis ? rapikanNama(jenis) : 'Semua jenis'}
      terpilih={jenis !== SEMUA}
      onPress={() => setMemilihJenis(true)}
    />
  );
  const berchipUlp = bisaPilihUlp(wilayah.ulp, ulp);
  const kisi = <KisiHari kalender={kalender} perHari={perHari} onHari={onHari} />;
  return (
    <LayarKaca
      header={
        <LayarHeader
          judul="Rencana Pekerjaan"
          subjudul={isLoading ? 'Memuat…' : `${data?.rencana.length ?? 0} rencana · ${labelBulan(bulan)}`}
          kembaliKe="/"
          aksi={
            bolehTulis && (
              <Tombol
                label="Tambah"
                aria-label="Tambah rencana"
                Icon={Plus}
                ukuran="kecil"
                disabled={!data}
                onPress={() => setFormulir({ id: null, awal: isianBaru(hari, wilayah, ulp?.key ?? null) })}
              />
            )
          }
        />
      }
    >
      <StatusBarTema />
      {terhubung ? (
        <DiBawahKaca
          tetap={
            <>
              {berchipUlp && (
                <View style={gaya.chip}>
                  {chipJenis}
                  <PemilihUlp ulp={ulp} opsi={wilayah.ulp} onPilih={setUlp} />
                </View>
              )}
              <KepalaKalender
                kalender={kalender}
                onUbah={(baru) => {
                  setKalender(baru);
                  setGulirKe(null);
                }}
                ujung={!berchipUlp && chipJenis}
              />
              {kalender.tampilan !== 'bulan' && kisi}
            </>
          }
        >
          {data ? (
            <DaftarRencana
              key={kalender.tampilan}
              kalender={kalender}
              perHari={perHari}
              bolehTulis={bolehTulis}
              gulirKe={gulirKe}
              onHari={onHari}
              atas={kalender.tampilan === 'bulan' ? kisi : undefined}
              onRencana={setDilihat}
            />
          ) : (
            <>
              {kalender.tampilan === 'bulan' && kisi}
              {isLoading ? (
                <KeadaanMemuat />
              ) : (
                <EmptyState
                  variant="error"
                  Icon={TriangleAlert}
                  title="Kalender tidak bisa diambil"
                  subtitle={`Ini BUKAN berarti tidak ada rencana — isinya belum diketahui sampai permintaannya berhasil.${error ? `\n\n${normalizeError(error).message}` : ''}`}
                  actionLabel="Coba lagi"
                  onAction={() => void refetch()}
                />
              )}
            </>
          )}
        </DiBawahKaca>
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
          { key: SEMUA, judul: 'Semua jenis' },
          ...(data?.pilihan.pekerjaan ?? []).map((key) => ({
            key,
            judul: rapikanNama(key),
            warna: warnaPekerjaan(key),
          })),
        ]}
        terpilih={jenis}
        onPilih={setJenis}
      />
      <BottomSheet visible={dilihat !== null} onClose={() => setDilihat(null)} maxHeightPct="85%">
        {dilihat && (
          <DetailRencana
            rencana={dilihat}
            onTutup={() => setDilihat(null)}
            kelola={
              bolehTulis
                ? {
                    menghapus: hapus.sibuk,
                    onHapus: () => konfirmasiHapus(dilihat),
                    onUbah() {
                      setDilihat(null);
                      setFormulir({ id: dilihat.id, awal: isianDari(dilihat, wilayah) });
                    },
                  }
                : null
            }
          />
        )}
      </BottomSheet>
      {formulir && (
        <FormRencana
          visible
          onClose={() => setFormulir(null)}
          judul={formulir.id === null ? 'Rencana Baru' : 'Ubah Rencana'}
          awal={formulir.awal}
          wilayah={wilayah}
          pilihan={data?.pilihan ?? { pekerjaan: [], tim: [] }}
          menyimpan={simpan.sibuk}
          onSimpan={simpanFormulir}
        />
      )}
    </LayarKaca>
  );
}

const gaya = StyleSheet.create({
  chip: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.md, paddingHorizontal: TEPI },
});
